#pragma once

#include "MenuEntries.h"

struct MessagePart;
class QQuickItem;

/// What can be done with the file of an attachment. None when it can't be had any more.
std::vector<MenuEntry> fileEntries(Conversation& room, const MessagePart& file);

/// The menu of an attachment where it stands without its message.
class AttachmentEntries : public MenuEntries {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(Conversation*, room)
    /// A `ChatMediaItem`.
    OBSERVED(QVariant, media)

public:
    /// Takes the attachment that lies at that place of the view. False where none does.
    Q_INVOKABLE bool find(QQuickItem* view, const QPointF& place);

protected:
    std::vector<MenuEntry> now() const override;
};
