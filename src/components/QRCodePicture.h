#pragma once

#include <QImage>
#include <QQuickItem>

/// Shows a QR code with edges as sharp as the screen's pixels, on a white plate that scanners can tell from
/// what lies around it.
class QRCodePicture : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    /// As `qrCode` makes it.
    Q_PROPERTY(QImage code MEMBER code WRITE setCode NOTIFY codeChanged)

public:
    explicit QRCodePicture(QQuickItem* parent = nullptr);
    void setCode(const QImage& code);

Q_SIGNALS:
    void codeChanged();

private:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData* data) override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;

    QImage code;
};
