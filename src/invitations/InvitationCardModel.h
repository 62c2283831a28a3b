#pragma once

#include "Conversation.h"
#include "Invitations.h"
#include "ViewModel.h"

/// One invitation to a group, as a card in a chat shows it.
class InvitationCardModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    /// The chat with the card. It stays as it is.
    OBSERVED(Conversation*, room)
    /// Its id; empty while the card is not seen.
    OBSERVED(QString, invitation)
    DERIVED(bool, loaded)
    /// It could not be loaded, or the last answer not be given.
    DERIVED(bool, failed)
    /// An answer is on its way.
    DERIVED(bool, busy)
    DERIVED(QString, title)
    /// It came from the user.
    DERIVED(bool, sent)
    /// What it is to the user now, and how many are in the group.
    DERIVED(QString, detail)
    /// What the user can do, in the order of the buttons.
    DERIVED(QStringList, actions)

public:
    Q_INVOKABLE void load();
    Q_INVOKABLE void answer(int action);

protected:
    void begin() override;

private:
    using Action = ChatInvitation::Action;

    Invitations& invitations() const { return room->session.get<Invitations>(); }
    ChatInvitation::State state() const;
    void change();
    Task<> reload();
    Task<> respond(ChatInvitation record, Action action);
    void show(std::optional<ChatInvitation> record);
    /// An invitation can expire while it is looked at.
    Task<> expire(QDateTime end);

    std::optional<ChatInvitation> shown;
    std::vector<QPropertyNotifier> changes;
    RunningTask loading;
    RunningTask expiring;
    TaskScope scope;
};
