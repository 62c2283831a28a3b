#pragma once

#include <QQuickPaintedItem>

/// The background of the locked vault: dots on a dark colour, with a glow in the middle.
class VaultBackground : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor color MEMBER color NOTIFY changed)
    Q_PROPERTY(QColor dotColor MEMBER dotColor NOTIFY changed)
    Q_PROPERTY(QColor glowColor MEMBER glowColor NOTIFY changed)

public:
    explicit VaultBackground(QQuickItem* parent = nullptr);

    void paint(QPainter* painter) override;

Q_SIGNALS:
    void changed();

private:
    QColor color;
    QColor dotColor;
    QColor glowColor;
};
