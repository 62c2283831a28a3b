#include "PdfPage.h"

#include "PictureNode.h"
#include "SharedTexture.h"

#include <QQuickWindow>
#include <QSGNode>

PdfPage::PdfPage(QQuickItem* parent)
    : QQuickItem(parent) {
    setFlag(ItemHasContents);
}

PdfPage::~PdfPage() {
    if (pages)
        pages->forget(number);
}

void PdfPage::componentComplete() {
    QQuickItem::componentComplete();
    pages = document;
    connect(pages, &PdfPages::drawn, this, [this](int page, const QImage& drawn) {
        if (page != number)
            return;
        picture = drawn;
        update();
    });
    requestPicture();
}

void PdfPage::requestPicture() {
    if (pages && window() && width() > 0)
        pages->draw(number, qRound(width() * window()->effectiveDevicePixelRatio()));
}

void PdfPage::geometryChange(const QRectF& now, const QRectF& before) {
    if (now.width() != before.width())
        requestPicture();
    QQuickItem::geometryChange(now, before);
}

QSGNode* PdfPage::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    if (picture.isNull()) {
        delete old;
        return nullptr;
    }
    const auto key = QStringLiteral("page %1").arg(picture.cacheKey());
    return updatePictureNode(old, *this, boundingRect(),
                             sharedTexture(window(), key, [this] { return picture; }));
}

#include "moc_PdfPage.cpp"
