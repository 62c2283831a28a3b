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
    /// Other chats of the same account take it: the chat itself, and its row among the others.
    bool isAccepted(QObject* place) const override;
    void receive(QObject* place) override;

private:
    bool isOther(const MacSession& session, const QString& chat) const;

    const std::shared_ptr<Conversation> room;
    const MessagePart part;
};
