#pragma once

#include "CoalescedReload.h"
#include "Conversation.h"
#include "Invitations.h"
#include "ViewModel.h"

/// The content of `InvitationCard`.
class InvitationCardModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    /// The chat that contains the card. Set only once.
    OBSERVED(Conversation*, conversation)
    /// The id of the invitation; empty while the card is hidden.
    OBSERVED(QString, invitation)
    DERIVED(bool, loaded)
    /// Whether the invitation couldn't be loaded, or the last answer couldn't be sent.
    DERIVED(bool, failed)
    /// Whether an answer is being sent.
    DERIVED(bool, busy)
    DERIVED(QString, title)
    /// Whether the user has sent the invitation.
    DERIVED(bool, sent)
    /// The status of the invitation for the user, and the number of members.
    DERIVED(QString, detail)
    /// The texts of the buttons.
    DERIVED(QStringList, actions)

public:
    Q_INVOKABLE void load();
    Q_INVOKABLE void answer(int action);

protected:
    void begin() override;

private:
    using Action = ChatInvitation::Action;

    Invitations& invitations() const { return conversation->session.get<Invitations>(); }
    ChatInvitation::State state() const;
    void change();
    Task<> reload();
    Task<> respond(ChatInvitation record, Action action);
    void show(std::optional<ChatInvitation> record);
    /// Updates the card when the invitation expires.
    Task<> expire(QDateTime end);

    std::optional<ChatInvitation> shown;
    CoalescedReload reloads{[this] { return reload(); }};
    SharedTask<ChatInvitation> request;
    RunningTask expiring;
    TaskScope scope;
};
