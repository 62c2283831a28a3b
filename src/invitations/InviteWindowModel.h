#pragma once

#include "AsyncAction.h"
#include "ChatStore.h"
#include "InviteLink.h"
#include "ViewModel.h"

/// The content of `InviteWindow`.
class InviteWindowModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

    // Both are set only once.
    OBSERVED(ChatStore*, store)
    /// The group; null for the account's own invitation.
    OBSERVED(Conversation*, conversation)
    DERIVED(QString, title)
    ASYNC_ACTION(loading)

    // The link. All of these are empty if there is none.
    DERIVED(QString, address)
    /// The content of the QR code.
    DERIVED(QString, code)
    DERIVED(QString, explanation)
    DERIVED(QString, expiry)
    DERIVED(bool, expired)
    DERIVED(bool, copied)
    /// Saves the QR code as a picture.
    ASYNC_ACTION(saving)
    /// Whether the user can replace the link, because they manage the group.
    DERIVED(bool, replaceable)

public:
    InviteWindowModel();

    Q_INVOKABLE void load();
    /// Creates a personal invitation, or replaces the link of the group.
    Q_INVOKABLE void renew();
    Q_INVOKABLE void copy();
    Q_INVOKABLE void save();

protected:
    void begin() override { load(); }

private:
    using Link = std::optional<InviteLink>;

    void loadLink(std::function<Task<Link>()> find);
    Task<Link> personal() const;
    Task<Link> newPersonal() const;
    Task<Link> ofGroup() const;
    Task<Link> replaced() const;
    void show(const Link& link);
    Task<> expire(QDateTime end);

    RunningTask expiring;
    TaskScope scope;
};
