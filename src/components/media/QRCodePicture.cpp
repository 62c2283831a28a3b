#include "QRCodePicture.h"

#include "PictureNode.h"
#include "QRCode.h"

#include <QPainter>
#include <QSGNode>

namespace {

constexpr int moduleSize = 4;
constexpr qreal radius = 12;

} // namespace

QRCodePicture::QRCodePicture(QQuickItem* parent)
    : QQuickItem(parent) {
    setFlag(ItemHasContents);
    text.onChange(this, [this] {
        code = text.value().isEmpty() ? QImage() : qrCode(text);
        const int side = code.isNull() ? 0 : (code.width() + 2 * qrCodeMargin) * moduleSize;
        setImplicitSize(side, side);
        update();
    });
}

void QRCodePicture::itemChange(ItemChange change, const ItemChangeData& data) {
    if (change == ItemDevicePixelRatioHasChanged)
        update();
    QQuickItem::itemChange(change, data);
}

void QRCodePicture::geometryChange(const QRectF& now, const QRectF& before) {
    if (now.size() != before.size())
        update();
    QQuickItem::geometryChange(now, before);
}

QSGNode* QRCodePicture::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    if (code.isNull()) {
        delete old;
        return nullptr;
    }
    const auto key = QStringLiteral("qr code %1").arg(code.cacheKey());
    return updatePictureNode(old, *this, width(), key, [this](QPainter& painter, int side) {
        const qreal corner = radius * side / width();
        painter.setPen(Qt::NoPen);
        painter.setBrush(Qt::white);
        painter.drawRoundedRect(0, 0, side, side, corner, corner);

        const int module = side / (code.width() + 2 * qrCodeMargin);
        const int start = (side - code.width() * module) / 2;
        painter.drawImage(QRect(start, start, code.width() * module, code.height() * module), code);
    });
}

#include "moc_QRCodePicture.cpp"
