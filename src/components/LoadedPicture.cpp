#include "LoadedPicture.h"

#include "PictureNode.h"
#include "ServiceText.h"
#include "SharedTexture.h"

#include <QQuickWindow>

LoadedPicture::LoadedPicture(QQuickItem* parent)
    : QQuickItem(parent) {
    setFlag(ItemHasContents);
    changes.push_back(source.addNotifier([this] { load(); }));
    changes.push_back(file.addNotifier([this] { load(); }));
    changes.push_back(radius.addNotifier([this] { load(); }));
}

LoadedPicture::~LoadedPicture() = default;

void LoadedPicture::componentComplete() {
    QQuickItem::componentComplete();
    load();
}

void LoadedPicture::itemChange(ItemChange change, const ItemChangeData& data) {
    QQuickItem::itemChange(change, data);
    if (change == ItemDevicePixelRatioHasChanged || (change == ItemSceneChange && data.window))
        load();
}

void LoadedPicture::geometryChange(const QRectF& now, const QRectF& before) {
    QQuickItem::geometryChange(now, before);
    if (now.size() != before.size())
        load();
}

void LoadedPicture::load() {
    if (!isComponentComplete() || !window())
        return;
    loading.reset();
    const qreal scale = window()->effectiveDevicePixelRatio();
    const PictureForm form{(size() * scale).toSize(), qRound(radius * scale)};
    const auto url = form.size.isEmpty()      ? std::nullopt
                     : file.value().isEmpty() ? secureURL(source)
                                              : std::optional(QUrl::fromLocalFile(file));
    show(url ? PictureCache::shared().held(*url, form) : QImage());
    failed = false;
    if (url && picture.size() != form.size)
        loading = scope.start(fetch(*url, form));
}

Task<> LoadedPicture::fetch(QUrl url, PictureForm form) {
    try {
        show(co_await PictureCache::shared().load(url, form));
    } catch (const std::exception&) {
        failed = picture.isNull();
    }
}

void LoadedPicture::show(const QImage& image) {
    picture = image;
    loaded = !picture.isNull();
    update();
}

QSGNode* LoadedPicture::updatePaintNode(QSGNode* old, UpdatePaintNodeData*) {
    if (picture.isNull()) {
        delete old;
        return nullptr;
    }
    const auto key = QStringLiteral("picture %1").arg(picture.cacheKey());
    return updatePictureNode(old, *this, boundingRect(),
                             sharedTexture(window(), key, [this] { return picture; }));
}

#include "moc_LoadedPicture.cpp"
