#pragma once

#include "Conversation.h"
#include "MessagePart.h"
#include "WindowFile.h"

/// An attachment of a message, to be dragged out of its chat: into other chats, and as a file into other
/// programs.
class AttachmentFile : public WindowFile {
    Q_OBJECT
public:
    AttachmentFile(std::shared_ptr<Conversation> room, MessagePart part);

    Task<QString> exported() override;
    /// Another chat of the same account takes it.
    bool isAccepted(QObject* place) const override;
    void receive(QObject* place) override;

private:
    const std::shared_ptr<Conversation> room;
    const MessagePart part;
};
