#include "PhotoSources.h"

#include "AttachmentActions.h"
#include "ChatMediaWindow.h"
#include "MediaPicture.h"
#include "VideoWindow.h"

#include <QQuickWindow>

namespace {

const MediaPicture* find(const QQuickItem* item, const ChatMediaItem::ID& photo) {
    if (!item->isVisible())
        return nullptr;
    if (const auto* picture = qobject_cast<const MediaPicture*>(item))
        return picture->media.value().id == photo ? picture : nullptr;
    for (const auto* child : item->childItems())
        if (const auto* found = find(child, photo))
            return found;
    return nullptr;
}

bool isSeen(const QQuickItem& item) {
    auto seen = item.mapRectToScene(item.boundingRect()) & QRectF({}, item.window()->size());
    for (const auto* around = item.parentItem(); around; around = around->parentItem())
        if (around->clip())
            seen &= around->mapRectToScene(around->boundingRect());
    return !seen.isEmpty();
}

} // namespace

void PhotoSources::open(const ChatMediaItem& item) {
    if (!opensSeparately)
        conversation->session.get<ChatMediaWindow>().open(item, *this);
    else if (item.isVideo())
        conversation->session.get<VideoWindow>().open(item, *conversation.value(), *view.value());
    else
        conversation->get<AttachmentActions>().preview(item.part);
}

std::optional<QRectF> PhotoSources::frame(const ChatMediaItem::ID& photo, const QScreen* screen) const {
    const auto* window = view.value() ? view->window() : nullptr;
    if (!window || !window->isExposed() || window->screen() != screen)
        return std::nullopt;
    const auto* found = find(view, photo);
    if (!found || !isSeen(*found))
        return std::nullopt;
    return found->mapRectToScene(found->boundingRect()).translated(window->position());
}

QImage PhotoSources::picture(const ChatMediaItem::ID& photo) const {
    const auto* const found = view.value() ? find(view, photo) : nullptr;
    return found ? found->shown() : QImage();
}

#include "moc_PhotoSources.cpp"
