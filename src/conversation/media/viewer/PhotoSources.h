#pragma once

#include "ChatMediaItem.h"
#include "Conversation.h"
#include "TranscriptState.h"

#include <QPointer>
#include <QQuickItem>

/// The photos that a screen shows: the viewer opens from there, and goes back to there.
class PhotoSources : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    /// Of the screen that shows the chat; null without one.
    OBSERVED(TranscriptState*, timeline)
    /// What holds the photos, somewhere in it.
    OBSERVED(QQuickItem*, view)
    /// The photos belong to no message of the chat: each opens by itself.
    OBSERVED(bool, alone)

public:
    PhotoSources() = default;

    /// Opens a `ChatMediaItem`.
    Q_INVOKABLE void open(const QVariant& media);

    /// Where the photo can be seen on this screen: all of it, also what is cut off. None when it can't.
    std::optional<QRectF> frame(const ChatMediaItem::ID& photo, const QScreen* screen) const;
    /// As it is drawn there; null when it isn't.
    QImage picture(const ChatMediaItem::ID& photo) const;

Q_SIGNALS:
    /// The message of a photo is to be seen in its chat, in place of this screen.
    void left();
};
