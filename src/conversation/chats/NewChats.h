#pragma once

#include "Chat.h"
#include "Session.h"

struct Person;

/// How the user comes to chats that the inbox may not have yet.
class NewChats : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    Task<Chat> directChat(Person person);
    /// A group that the service has just made. Throws when it is something else.
    Chat createdGroup(const QString& id, const QString& title);
};
