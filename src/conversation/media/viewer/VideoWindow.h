#pragma once

#include "ChatMediaItem.h"
#include "Session.h"

#include <QPointer>
#include <QSizeF>

class Conversation;
class QQuickItem;
class QQuickWindow;

/// Plays a video that isn't in a message of the chat, so that the media viewer can't show it. A session has
/// one such window.
class VideoWindow : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;
    void end() override;

    /// Closes the previous video and opens this one, on the same screen as `beside`.
    void open(const ChatMediaItem& video, Conversation& conversation, const QQuickItem& beside);
    void close();

    /// The initial size of the video. `screen` is the available size of the screen, or empty if it is
    /// unknown.
    static QSizeF initialSize(const MessagePart& video, const std::optional<QSizeF>& poster, QSizeF screen);

private:
    QPointer<QQuickWindow> window;
    std::shared_ptr<Conversation> keptChat;
};
