#pragma once

#include "Session.h"
#include "SharePackage.h"

class Conversation;
struct Chat;

/// Puts what other programs have shared into the drafts of chats. Nothing is sent.
class DraftShares : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    /// Shows the chat then. Throws what to tell the person, with nothing changed.
    Task<> add(SharePackage share, QString chat);

private:
    /// Throws when the person can't write there, or no longer in the chat that it was.
    void check(const Conversation& room, const Chat& chosen) const;
};
