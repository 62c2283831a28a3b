#pragma once

#include "ChatMediaItem.h"
#include "MenuEntries.h"

struct MessagePart;
class QQuickItem;

/// Returns the menu entries for the file of an attachment, or none if it is no longer available.
std::vector<MenuEntry> fileEntries(Conversation& conversation, const MessagePart& file);

/// The menu of an attachment that is shown outside of its message.
class AttachmentEntries : public MenuEntries {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, conversation)
    OBSERVED(ChatMediaItem, media)

public:
    /// Sets the attachment that is at this position of the view. Returns false if there is none.
    Q_INVOKABLE bool find(QQuickItem* view, const QPointF& place);

protected:
    std::vector<MenuEntry> now() const override;
};
