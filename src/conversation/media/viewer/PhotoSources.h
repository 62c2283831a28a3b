#pragma once

#include "ChatMediaItem.h"
#include "Conversation.h"
#include "TranscriptState.h"

#include <QPointer>
#include <QQuickItem>

/// The photos in a view. The media viewer opens from their places and returns to them.
class PhotoSources : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    /// The state of the view that shows the chat, or null.
    OBSERVED(TranscriptState*, timeline)
    /// The item that contains the photos, at any depth.
    OBSERVED(QQuickItem*, view)
    /// The photos don't belong to messages of the chat, for example in a forwarded history. Each one opens
    /// separately.
    OBSERVED(bool, opensSeparately)

public:
    PhotoSources() = default;

    Q_INVOKABLE void open(const ChatMediaItem& item);

    /// Returns the screen coordinates of the whole photo, or nothing if no part of it is visible.
    std::optional<QRectF> frame(const ChatMediaItem::ID& photo, const QScreen* screen) const;
    /// Returns the picture that the view shows, or null.
    QImage picture(const ChatMediaItem::ID& photo) const;

Q_SIGNALS:
    /// Emitted to close the view, because the chat shows the message of a photo.
    void closeRequested();
};
