#include "ChatMediaWindow.h"

#include "ChatDestination.h"
#include "ChatMediaWindowLayout.h"
#include "Clock.h"
#include "HistoryPassage.h"
#include "HistorySync.h"
#include "MediaItems.h"
#include "MediaPreviews.h"
#include "MediaSize.h"
#include "PhotoSources.h"
#include "ViewedMedia.h"
#include "ViewerWindows.h"
#include "WindowMargin.h"

#include <QQuickWindow>
#include <QScreen>

ChatMediaWindow::ChatMediaWindow(Session session)
    : SessionPart(session)
    , controlsVisible(true) {}

ChatMediaWindow::~ChatMediaWindow() = default;

void ChatMediaWindow::end() {
    close();
    SessionPart::end();
}

// Opening

void ChatMediaWindow::open(const ChatMediaItem& next, PhotoSources& sources) {
    zoom.cancel();
    const bool isNew = !window;
    if (isNew && !makeWindow(sources))
        return;
    bind(sources);
    show(next);
    fit(sizeOf(next), isNew ? std::nullopt : std::optional(corner()));
    if (isNew && !next.isVideo())
        flyIn(next);
    window->setWindowStates(window->windowStates() & ~Qt::WindowMinimized);
    window->show();
    window->requestActivate();
}

bool ChatMediaWindow::makeWindow(const PhotoSources& sources) {
    window = makeViewerWindow("ChatMediaViewer.qml", *sources.view.value(),
                              {{"viewer", QVariant::fromValue<QObject*>(this)}});
    if (!window)
        return false;
    connect(window, &QWindow::visibleChanged, this, [this](bool visible) {
        if (!visible)
            finish();
    });
    connect(window, &QWindow::windowStateChanged, this, &ChatMediaWindow::stateChanged);
    connect(window, &QWindow::xChanged, this, &ChatMediaWindow::moved);
    connect(window, &QWindow::yChanged, this, &ChatMediaWindow::moved);
    return true;
}

/// Connects the viewer with the chat of `sources`.
void ChatMediaWindow::bind(PhotoSources& sources) {
    origin = &sources;
    timeline = sources.timeline.value();
    windowBehind = sources.view->window();
    pages = QVariantList();
    item.reset();
    conversation = sources.conversation->shared_from_this();
    passages = conversation->history.openPassages();
    disconnect(changes);
    disconnect(resets);
    changes = connect(&conversation->get<MediaItems>(), &MediaItems::changed, this, &ChatMediaWindow::follow);
    resets = connect(conversation.get(), &Conversation::historyReset, this, &ChatMediaWindow::close);
    const auto name = conversation->chat.value().name();
    window->setTitle(name.isEmpty() ? tr("Conversation") : name);
}

void ChatMediaWindow::flyIn(const ChatMediaItem& photo) {
    const auto from = origin->frame(photo.id, window->screen());
    const auto picture = pictureOf(photo);
    const auto size =
        conversation->get<MediaPreviews>().cached(photo).isNull() ? sizeOf(photo) : picture.size();
    if (from && window->property("moves").toBool())
        zoom.open(*window, *origin->view.value(), picture, *from,
                  ChatMediaWindowLayout::mediaPlace(size, WindowMargin::content(*window)));
}

/// Returns a picture for the animation. If the photo isn't in memory any more, the one in the chat is good
/// enough.
QImage ChatMediaWindow::pictureOf(const ChatMediaItem& photo) const {
    const auto held = conversation->get<MediaPreviews>().cached(photo);
    return held.isNull() && origin ? origin->picture(photo.id) : held;
}

void ChatMediaWindow::flyBack(const ChatMediaItem& photo) {
    const auto content = WindowMargin::content(*window);
    const auto shown = window->property("photoPlace").toRectF().translated(content.topLeft());
    const auto seen = shown & ChatMediaWindowLayout::mediaArea(content);
    if (seen.isEmpty()) {
        window->close();
        return;
    }
    zoom.close(*window, *origin->view.value(), pictureOf(photo), {shown, seen},
               [chat = origin, id = photo.id, screen = window->screen()] {
                   return chat ? chat->frame(id, screen) : std::nullopt;
               });
}

// The current item

void ChatMediaWindow::show(const ChatMediaItem& next) {
    const auto& all = conversation->get<MediaItems>().all();
    const auto place = std::ranges::find(all, next.id, &ChatMediaItem::id);
    count = std::max(int(all.size()), 1);
    index = place == all.end() ? 0 : int(place - all.begin());
    const bool isSame = item && item->id == next.id;
    item = next;
    original = next.url.isLocalFile() ? QString() : next.url.toString();
    // If only the address has changed, the view stays the same.
    if (isSame)
        return;
    pages = {QVariantMap{{"conversation", QVariant::fromValue(conversation.get())},
                         {"media", QVariant::fromValue(next)},
                         {"name", next.part.label()},
                         {"video", next.isVideo()}}};
    session.get<ViewedMedia>().show(next.id, *conversation);
    preparing.reset();
    preparing = scope.start(prepareNeighbors());
}

/// Called when messages have changed.
void ChatMediaWindow::follow() {
    const auto& all = conversation->get<MediaItems>().all();
    const auto place = std::ranges::find(all, item->id, &ChatMediaItem::id);
    if (place == all.end())
        close();
    else
        show(*place);
}

Task<> ChatMediaWindow::prepareNeighbors() {
    const auto chat = conversation;
    co_await sleepFor(150ms);
    co_await chat->get<MediaPreviews>().prepareNeighbors(index, chat->get<MediaItems>().all());
}

void ChatMediaWindow::move(int step) {
    if (!conversation)
        return;
    const auto& all = conversation->get<MediaItems>().all();
    const int target = index + step;
    if (target < 0 || target >= int(all.size()))
        return;
    const auto next = all[size_t(target)];
    passages = conversation->history.openPassages();
    zoom.cancel();
    showControls();
    show(next);
    fit(sizeOf(next), corner());
}

// The window

QSizeF ChatMediaWindow::sizeOf(const ChatMediaItem& media) const {
    return displaySize(media.part, maximumMediaSize, conversation->get<MediaPreviews>().size(media));
}

QPoint ChatMediaWindow::corner() const {
    return WindowMargin::content(*window).topLeft();
}

void ChatMediaWindow::moved() {
    const auto size = WindowMargin::content(*window).size();
    const auto room = window->screen() ? window->screen()->availableSize() : QSize();
    if (size.width() < room.width() || size.height() < room.height())
        ownCorner = corner();
}

void ChatMediaWindow::fit(const QSizeF& size, std::optional<QPoint> corner) {
    if (size.isEmpty() || !window->screen())
        return;
    if (window->windowStates() & (Qt::WindowFullScreen | Qt::WindowMaximized)) {
        pendingSize = size;
        return;
    }
    WindowMargin::place(*window,
                        ChatMediaWindowLayout::frame(size, window->screen()->availableGeometry(), corner));
}

void ChatMediaWindow::stateChanged() {
    const bool isFull = window->windowStates() & Qt::WindowFullScreen;
    if (isFull != fullScreen.value())
        zoom.cancel();
    fullScreen = isFull;
    if (isFull) {
        showControls();
        return;
    }
    hiding.reset();
    controlsVisible = true;
    if (const auto size = std::exchange(pendingSize, std::nullopt))
        fit(*size, ownCorner.value_or(corner()));
}

void ChatMediaWindow::toggleFullScreen() {
    if (fullScreen)
        window->showNormal();
    else
        window->showFullScreen();
}

void ChatMediaWindow::showControls() {
    if (!fullScreen)
        return;
    controlsVisible = true;
    hiding.reset();
    hiding = scope.start([this]() -> Task<> {
        co_await sleepFor(2s);
        controlsVisible = false;
    });
}

// Closing

std::optional<ChatMediaItem> ChatMediaWindow::returnToChat() {
    const auto photo = session.get<ViewedMedia>().finish(*conversation);
    if (photo && timeline)
        timeline->returnToPhoto(photo->id);
    return photo;
}

void ChatMediaWindow::leave() {
    if (!window)
        return;
    const bool flies = !fullScreen && !zoom.isOpening() && window->property("moves").toBool();
    zoom.cancel();
    const auto photo = returnToChat();
    if (photo && flies && origin && origin->view.value())
        flyBack(*photo);
    else
        window->close();
}

void ChatMediaWindow::close() {
    if (!window)
        return;
    zoom.cancel();
    window->close();
}

void ChatMediaWindow::finish() {
    if (zoom.isOpening())
        zoom.cancel();
    returnToChat();
    disconnect(changes);
    disconnect(resets);
    hiding.reset();
    preparing.reset();
    pendingSize.reset();
    ownCorner.reset();
    controlsVisible = true;
    passages.clear();
    const auto closed = std::exchange(window, nullptr);
    disconnect(closed, nullptr, this, nullptr);
    closed->deleteLater();
    fullScreen = false;
    pages = QVariantList();
    item.reset();
    conversation.reset();
}

void ChatMediaWindow::showInChat() {
    if (!conversation)
        return;
    const auto message = item->id.message;
    session.get<ViewedMedia>().finish(*conversation);
    reveal(message);
    close();
}

void ChatMediaWindow::reveal(const QString& message) {
    if (conversation->accessDenied)
        return;
    if (origin)
        Q_EMIT origin->closeRequested();
    // Check that the window is visible, because the main window keeps its views when it is closed.
    if (timeline && windowBehind && windowBehind->isVisible() &&
        conversation->historySync.readers.contains(timeline->motion)) {
        timeline->jumpTarget = message;
        windowBehind->setWindowStates(windowBehind->windowStates() & ~Qt::WindowMinimized);
        windowBehind->requestActivate();
        return;
    }
    session.get<ChatDestination>().open(conversation->id(), message);
}

#include "moc_ChatMediaWindow.cpp"
