#include "LoadedPicture.h"

#include "ConnectionErrors.h"
#include "PictureAnimation.h"
#include "PictureNode.h"
#include "PictureThreads.h"
#include "ServiceText.h"
#include "SharedTexture.h"

#include <QFile>
#include <QQuickWindow>

LoadedPicture::LoadedPicture(QQuickItem* parent)
    : QQuickItem(parent) {
    setFlag(ItemHasContents);
    source.onChange(this, &LoadedPicture::load);
    file.onChange(this, &LoadedPicture::load);
    radius.onChange(this, &LoadedPicture::load);
    hasBackground.onChange(this, &LoadedPicture::load);
    moves.onChange(this, &LoadedPicture::load);
}

LoadedPicture::~LoadedPicture() = default;

void LoadedPicture::componentComplete() {
    QQuickItem::componentComplete();
    load();
}

void LoadedPicture::itemChange(ItemChange change, const ItemChangeData& data) {
    QQuickItem::itemChange(change, data);
    if (change == ItemDevicePixelRatioHasChanged || change == ItemSceneChange)
        load();
}

void LoadedPicture::geometryChange(const QRectF& now, const QRectF& before) {
    QQuickItem::geometryChange(now, before);
    if (now.size() != before.size())
        load();
}

std::optional<QUrl> LoadedPicture::url() const {
    return file.value().isEmpty() ? secureURL(source) : std::optional(QUrl::fromLocalFile(file));
}

bool LoadedPicture::isSet() const {
    return url().has_value();
}

QImage LoadedPicture::cached(const PictureForm& form) const {
    return PictureCache::shared().cached(*url(), form);
}

Task<QImage> LoadedPicture::read(PictureForm form) {
    return PictureCache::shared().load(*url(), form);
}

bool LoadedPicture::isOnDisk() const {
    const auto known = url();
    return known && QFile::exists(PictureCache::fileOf(*known));
}

Task<QString> LoadedPicture::moving() {
    co_return PictureCache::fileOf(*url());
}

void LoadedPicture::load() {
    loading.reset();
    if (!isComponentComplete() || !window())
        return;
    const qreal scale = window()->effectiveDevicePixelRatio();
    const PictureForm form{(size() * scale).toSize(), qRound(radius * scale), hasBackground};
    const bool shows = !form.size.isEmpty() && isSet();
    show(shows ? cached(form) : QImage());
    near = shows && picture.isNull() && isOnDisk();
    failed = false;
    if (shows && (moves || picture.size() != form.size))
        loading = scope.start(fetch(form));
}

Task<> LoadedPicture::fetch(PictureForm form) {
    // The item may have got another picture, or none, before this task started.
    checkCancelled();
    for (auto pause = 5s; co_await needsRetryAfterLoading(form); pause = std::min(2 * pause, 40s)) {
        co_await sleepFor(pause);
        co_await waitUntilVisible();
    }
}

/// Loads and shows the picture. Returns true if that has failed for a reason that may be temporary.
Task<bool> LoadedPicture::needsRetryAfterLoading(PictureForm form) {
    bool mayCome = false;
    try {
        if (picture.size() != form.size) {
            const auto read = co_await this->read(form);
            // The item may have got another picture at the moment when this one was loaded.
            checkCancelled();
            show(read);
        }
        failed = false;
        if (moves)
            co_await play(co_await moving(), form);
    } catch (const std::exception& failure) {
        failed = picture.isNull();
        mayCome = failed && (isServerUnreachable(failure) || isReplyIncomplete(failure));
    }
    near = false;
    co_return mayCome;
}

Task<> LoadedPicture::play(QString path, PictureForm form) {
    const auto animation = co_await onPictureThread([=] { return PictureAnimation::open(path, form); });
    for (auto due = Clock::now(); animation;) {
        const auto frame = co_await onPictureThread([=] { return animation->next(); });
        if (frame.picture.isNull())
            co_return;
        co_await sleepUntil(due);
        co_await waitUntilVisible();
        checkCancelled();
        show(frame.picture);
        due = Clock::now() + frame.duration;
    }
}

bool LoadedPicture::isSeen() const {
    if (!isVisible() || !window()->isExposed())
        return false;
    auto seen = mapRectToScene(boundingRect()) & QRectF(QPointF(), window()->size());
    for (const auto* around = parentItem(); around; around = around->parentItem())
        if (around->clip())
            seen &= around->mapRectToScene(around->boundingRect());
    return !seen.isEmpty();
}

Task<> LoadedPicture::nextFrame() const {
    const SharedPromise<std::monostate> painted;
    const QObject listener;
    connect(window(), &QQuickWindow::afterAnimating, &listener, [painted] { painted.resolve({}); });
    co_await painted;
}

/// Checks again after each frame, because an item can only scroll into view in a frame.
Task<> LoadedPicture::waitUntilVisible() const {
    while (!isSeen())
        co_await nextFrame();
}

void LoadedPicture::show(const QImage& image) {
    picture = image;
    loaded = !picture.isNull();
    near = near && !loaded;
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
