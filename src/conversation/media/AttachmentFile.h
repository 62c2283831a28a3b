#pragma once

#include "Conversation.h"
#include "FileForChats.h"
#include "MessagePart.h"

/// An attachment that can be dragged: as a file into other programs, and if it isn't a photo, video or
/// recording, also into other chats.
class AttachmentFile : public FileForChats {
    Q_OBJECT
public:
    AttachmentFile(std::shared_ptr<Conversation> conversation, MessagePart part);

    Task<QString> exported() override;
    bool isAccepted(QObject* place) const override;

private:
    Copy copy() const override;

    const std::shared_ptr<Conversation> conversation;
    const MessagePart part;
};
