#pragma once

#include "Conversation.h"
#include "FileForChats.h"
#include "MessagePart.h"

/// An attachment of a message, to be dragged out of its chat: into other chats, and as a file into other
/// programs.
class AttachmentFile : public FileForChats {
    Q_OBJECT
public:
    AttachmentFile(std::shared_ptr<Conversation> room, MessagePart part);

    Task<QString> exported() override;

private:
    Copy copy() const override;

    const std::shared_ptr<Conversation> room;
    const MessagePart part;
};
