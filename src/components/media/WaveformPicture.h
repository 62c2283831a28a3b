#pragma once

#include <QQuickPaintedItem>

/// Draws the loudness of a recording as bars, and the played ones in another colour.
class WaveformPicture : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    /// The height of each bar, from 0 to 1. If there are too few values, the end stays empty.
    Q_PROPERTY(QList<double> levels MEMBER levels NOTIFY changed)
    /// The played part, from 0 to 1.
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
