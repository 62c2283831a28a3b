#pragma once

#include "AppStateViewModel.h"

class AskReplyLinks;
class GroupAvatars;
class RecentChats;
class VynReplyRetries;

/// The handle of one signed-in account that every store and view of it keeps. Once another session has begun,
/// its requests end as cancelled instead of reaching the service for the wrong account.
class MacSession {
public:
    MacSession(AppStateViewModel& auth, Account account);

    /// Whether this account's session is still the program's.
    bool isCurrent() const;
    /// None when the session is no longer current.
    std::optional<QString> token() const;
    /// The account with the changes made since this handle was.
    Account currentProfile() const;
    /// None when the session is no longer current.
    AppAppearance* appearance() const;
    /// The account's chats on the disk, while the session is the program's.
    std::shared_ptr<RecentChats> recent() const;
    /// The account's questions to agents on behalf of other chats; null when the session is no longer
    /// current.
    AskReplyLinks* replyLinks() const { return isCurrent() ? links.get() : nullptr; }

    template <class T>
    Task<T> read(Endpoint request) const {
        const auto session = *this;
        session.checkCurrent();
        co_return co_await session.auth->authenticated<T>(std::move(request));
    }
    Task<> perform(Endpoint request) const;
    /// The public profile of an account, checked against it.
    Task<PublicProfilePreview> publicProfilePreview(Account account) const;

    AppStateViewModel* auth;
    QUuid id;
    Account account;
    /// None when nobody was signed in as the handle was made.
    std::shared_ptr<RecentChats> cache;
    /// Messages that the account's agents have not received; all copies of the handle share them.
    std::shared_ptr<VynReplyRetries> vynRetries;
    std::shared_ptr<GroupAvatars> groupAvatars;

private:
    std::shared_ptr<AskReplyLinks> links;

    /// Throws `Cancelled` for an old session and in a cancelled task.
    void checkCurrent() const;
};
