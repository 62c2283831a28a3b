#pragma once

#include "ChatMediaItem.h"
#include "Session.h"

#include <QPointer>
#include <QSizeF>

class Conversation;
class QQuickItem;
class QQuickWindow;

/// The one window of a session in which a video plays by itself, where it is no message of its chat.
class VideoWindow : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;
    void end() override;

    /// In place of the last one. `beside` is shown on the screen where the window opens.
    void open(const ChatMediaItem& video, Conversation& room, const QQuickItem& beside);
    void close();

    /// What a window begins with on a screen that has this room; without a screen it has none.
    static QSizeF initialSize(const MessagePart& video, const std::optional<QSizeF>& poster, QSizeF screen);

private:
    QPointer<QQuickWindow> window;
    std::shared_ptr<Conversation> held;
};
