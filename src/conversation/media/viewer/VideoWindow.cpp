#include "VideoWindow.h"

#include "Conversation.h"
#include "MediaPreviews.h"
#include "MediaSize.h"
#include "ViewerWindows.h"

#include <QQuickItem>
#include <QQuickWindow>
#include <QScreen>

QSizeF VideoWindow::initialSize(const MessagePart& video, const std::optional<QSizeF>& poster,
                                QSizeF screen) {
    constexpr double share = 0.85;
    constexpr QSizeF maximum(960, 800);
    constexpr QSizeF minimum(360, 240);
    constexpr QSizeF unknown(1024, 768);
    const auto room = screen.isEmpty() ? unknown * share : (screen * share).boundedTo(maximum);
    return displaySize(video, room, poster).expandedTo(minimum);
}

void VideoWindow::end() {
    close();
    SessionPart::end();
}

void VideoWindow::open(const ChatMediaItem& video, Conversation& conversation, const QQuickItem& beside) {
    close();
    const auto* const screen = beside.window() ? beside.window()->screen() : nullptr;
    const auto size = initialSize(video.part, conversation.get<MediaPreviews>().size(video),
                                  screen ? screen->availableSize() : QSize());
    window = makeViewerWindow("VideoWindow.qml", beside,
                              {{"conversation", QVariant::fromValue(&conversation)},
                               {"media", QVariant::fromValue(video)},
                               {"title", video.part.label()},
                               {"videoSize", size}});
    if (!window)
        return;
    keptChat = conversation.shared_from_this();
    connect(keptChat.get(), &Conversation::historyReset, window, [this] { close(); });
    connect(window, &QWindow::visibleChanged, this, [this](bool visible) {
        if (visible)
            return;
        window->deleteLater();
        window = nullptr;
        keptChat.reset();
    });
    window->show();
    window->requestActivate();
}

void VideoWindow::close() {
    if (window)
        window->close();
}

#include "moc_VideoWindow.cpp"
