#pragma once

#include "ChatDetails.h"
#include "ChatPart.h"
#include "NewsRead.h"

/// Who is in the chat, and what the user may do there.
class Membership : public ChatPart {
    Q_OBJECT
public:
    explicit Membership(Conversation& room);

    /// None until the service has sent them.
    QProperty<std::optional<ChatDetails>> details;
    /// False when the service has not sent them.
    Task<bool> loadDetails(bool afterChange);
    /// The details, after events that tell of changes.
    NewsRead news;
    /// What the service knows of the chat now; `details` stay as they are.
    Task<ChatDetails> fetch() const;
    /// Whether the service counts the user among the members now.
    Task<bool> isMember() const;

    const std::vector<ChatDetails::Member>& members() const;
    /// How a member is called in this chat; the user is "You".
    QString nameOf(const QString& user) const;
    bool canMentionAll() const;
    /// Why the user can't post here; none when posting is allowed.
    std::optional<QString> postingRestriction() const;
    /// The name of the other one of a direct chat, if the service says that the user has blocked them.
    Task<std::optional<QString>> blockedPerson() const;
    /// Asks the service whether the user may still write in this group. Throws when not.
    Task<> checkPosting();

    // The user's own setting for read receipts
    /// It is being saved.
    QProperty<bool> savingReceipts;
    void invalidateReadReceipts();
    Task<> setReadReceipts(bool enabled);

private:
    int detailsRevision = 0;
    /// Something has been changed since they were read.
    bool areOutdated = false;
};
