#pragma once

#include "Attempt.h"
#include "ChatStore.h"
#include "InviteLink.h"
#include "ViewModel.h"

/// A link to hand on: into a group, or else to the service.
class InviteWindowModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    // They stay as they are.
    OBSERVED(ChatStore*, store)
    /// The group; null for the account's own invitation.
    OBSERVED(Conversation*, room)
    DERIVED(QString, title)
    ATTEMPT(loading)

    // The link; all empty while there is none
    DERIVED(QString, address)
    /// What its QR code holds.
    DERIVED(QString, code)
    DERIVED(QString, explanation)
    DERIVED(QString, expiry)
    DERIVED(bool, expired)
    DERIVED(bool, copied)
    /// Its QR code, as a picture.
    ATTEMPT(saving)
    /// The user runs the group.
    DERIVED(bool, replaceable)

public:
    InviteWindowModel();

    Q_INVOKABLE void load();
    /// Makes an invitation, or a new link to the group in place of the old one.
    Q_INVOKABLE void renew();
    Q_INVOKABLE void copy();
    Q_INVOKABLE void save();

protected:
    void begin() override { load(); }

private:
    using Link = std::optional<InviteLink>;

    void look(std::function<Task<Link>()> find);
    Task<Link> personal() const;
    Task<Link> newPersonal() const;
    Task<Link> ofGroup() const;
    Task<Link> replaced() const;
    void show(const Link& link);
    Task<> expire(QDateTime end);

    RunningTask expiring;
    TaskScope scope;
};
