#pragma once

#include "ChatInvitation.h"
#include "Invitation.h"
#include "Observed.h"

/// Answers the account's invitations and uses links to contacts and groups. That completes even if the page
/// with the button has closed. Lists and cards with invitations to groups are updated afterwards.
class Invitations : public SessionPart {
    Q_OBJECT
public:
    using Action = ChatInvitation::Action;

    explicit Invitations(Session session);

    /// Incremented with each change, so that views reload the invitations that they show.
    ObservedValue<int> revision;

    /// Returns the invitation as last loaded, so that a card isn't empty at first.
    std::optional<ChatInvitation> known(const QUuid& id) const;
    /// Loads an invitation. Throws if it doesn't exist.
    Task<ChatInvitation> load(QUuid id);
    /// Accepts, declines or withdraws the invitation. Returns the id of the chat that was joined, if any.
    Task<std::optional<QString>> answer(ChatInvitation invitation, Action action);
    /// Returns the id of the group to which a link leads if the user is already in it. `name` is the name of
    /// the group.
    Task<std::optional<QString>> ownGroup(Invitation link, QString name);
    /// Adds the contact or joins the group to which a link leads.
    Task<Invitation::Result> accept(Invitation invitation);

private:
    Task<std::optional<QString>> send(ChatInvitation invitation, Action action);
    Task<std::optional<QString>> join(ChatInvitation invitation);

    std::map<QUuid, ChatInvitation> loaded;
};
