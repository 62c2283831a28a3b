#pragma once

#include "Session.h"
#include "SharePackage.h"

class Conversation;
struct Chat;

/// Adds what other programs have shared to the drafts of chats. Doesn't send anything.
class DraftShares : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    /// Adds the package to the draft, and shows the chat. If it throws, the draft is unchanged.
    Task<> add(SharePackage share, QString chat);

private:
    /// Throws if the user can't write in the chat, or has left it and joined it again since choosing it.
    void check(const Conversation& conversation, const Chat& chosen) const;
};
