#pragma once

#include "Chat.h"
#include "Session.h"

struct Person;

/// Opens chats that may be missing in the inbox.
class NewChats : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    Task<Chat> directChat(Person person);
    /// Returns a group that was just created. Throws if the response doesn't describe a group.
    Chat createdGroup(const QString& id, const QString& title);
};
