#pragma once

#include "ChatDetails.h"
#include "ChatPart.h"
#include "CoalescedReload.h"

/// The members of the chat, and what the user is allowed to do.
class Membership : public ChatPart {
    Q_OBJECT
public:
    explicit Membership(Conversation& conversation);

    /// Absent until the service has sent them.
    ObservedValue<std::optional<ChatDetails>> details;
    /// Returns false if the details couldn't be loaded. Call it with `afterChange` if the current ones are
    /// outdated.
    Task<bool> loadDetails(bool afterChange);
    /// Reloads the details after events.
    CoalescedReload reloads;
    /// Loads the details without changing `details`.
    Task<ChatDetails> fetch() const;
    /// Asks the service whether the user is a member.
    Task<bool> isMember() const;

    const std::vector<ChatDetails::Member>& members() const;
    /// The name of a member in this chat, or “You”.
    QString nameOf(const QString& user) const;
    bool canMentionAll() const;
    /// Why the user can't write in this chat; absent if they can.
    std::optional<QString> postingRestriction() const;
    /// In a direct chat, the name of the other person if the user has blocked them.
    Task<std::optional<QString>> blockedPerson() const;
    /// Asks the service whether the user may still write in this group. Throws if not.
    Task<> checkPosting();

    // The user's setting for read receipts
    ObservedValue<bool> savingReceipts;
    void invalidateReadReceipts();
    Task<> setReadReceipts(bool enabled);

private:
    int detailsRevision = 0;
    /// The details have changed since they were loaded.
    bool areOutdated = false;
};
