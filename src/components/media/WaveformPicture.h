#pragma once

#include <QQuickPaintedItem>

/// Forty bars, the played ones in another colour.
class WaveformPicture : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    /// From 0 to 1, in the order in which they are heard. Where some are missing, their places stay empty.
    Q_PROPERTY(QList<double> levels MEMBER levels NOTIFY changed)
    /// From 0 to 1.
    Q_PROPERTY(double progress MEMBER progress NOTIFY changed)
    Q_PROPERTY(QColor playedColor MEMBER playedColor NOTIFY changed)
    Q_PROPERTY(QColor color MEMBER color NOTIFY changed)

public:
    explicit WaveformPicture(QQuickItem* parent = nullptr);

    void paint(QPainter* painter) override;

Q_SIGNALS:
    void changed();

private:
    QList<double> levels;
    double progress = 0;
    QColor playedColor;
    QColor color;
};
