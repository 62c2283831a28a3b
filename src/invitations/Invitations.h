#pragma once

#include "ChatInvitation.h"
#include "Invitation.h"
#include "Observed.h"

/// What the account does with invitations goes on when the page with the button has closed. Every list and
/// card of invitations to groups follows what changes here.
class Invitations : public SessionPart {
    Q_OBJECT
public:
    using Action = ChatInvitation::Action;

    explicit Invitations(Session session);

    /// Counts the changes: who shows an invitation then loads it again.
    ObservedValue<int> revision;

    /// As it was loaded last, so that a card need not begin empty.
    std::optional<ChatInvitation> known(const QUuid& id) const;
    /// Throws when there is none.
    Task<ChatInvitation> load(QUuid id);
    /// Joins, declines or withdraws. Gives the chat that was joined.
    Task<std::optional<QString>> answer(ChatInvitation invitation, Action action);
    /// Follows a link.
    Task<Invitation::Result> accept(Invitation invitation);

private:
    Task<std::optional<QString>> send(ChatInvitation invitation, Action action);
    Task<std::optional<QString>> join(ChatInvitation invitation);

    std::map<QUuid, ChatInvitation> loaded;
};
