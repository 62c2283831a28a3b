#pragma once

#include "Answer.h"
#include "Observed.h"
#include "Session.h"
#include "VaultDraft.h"

#include <QPointer>
#include <QWindow>
#include <QtQml/qqmlregistration.h>

/// The account's vault. It opens for the computer's user only, and keeps its records nowhere but in memory,
/// until it is locked.
class VaultStore : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the session.")
    DERIVED(bool, unlocked)
    /// Nothing else can begin. Locking is always possible.
    DERIVED(bool, busy)
    /// A record is being saved or deleted.
    DERIVED(bool, writing)
    /// The records could not be loaded.
    DERIVED(bool, unavailable)
    /// Why the last thing has not worked; empty for no reason.
    OBSERVED(QString, error)
    /// There is a draft.
    DERIVED(bool, editing)
    /// The desktop has no dialog that asks for the person's password: a sheet has to.
    DERIVED(bool, askingPassword)
    /// One was given, and the computer still looks at it.
    DERIVED(bool, checkingPassword)
    /// The last one that was given. The person can try again.
    DERIVED(bool, passwordWasWrong)

public:
    explicit VaultStore(Session session);
    void end() override {
        lock();
        laidAside = std::nullopt;
    }

    /// The last one saved stands first.
    QProperty<std::vector<VaultItem>> items;
    /// The record that is being written.
    QProperty<std::optional<VaultDraft>> draft;

    // None of them fails: see `error`.
    using Authenticate = std::function<Task<bool>()>;
    /// Asks who is there. Only the window that has the focus can do it.
    Task<> unlock(QPointer<QWindow> window);
    Task<> unlockWithAuthentication(Authenticate authenticate);
    Task<> reload();
    Task<> save();
    Task<> remove();
    /// At once. What is being saved or deleted ends unseen.
    Q_INVOKABLE void lock();

    // The same, begun
    Q_INVOKABLE void startUnlocking();
    Q_INVOKABLE void startReloading() { scope.start(reload()); }
    void startSaving() { scope.start(save()); }
    void startRemoving() { scope.start(remove()); }

    Q_INVOKABLE void givePassword(const QString& text) const { password.give(text.toUtf8()); }
    Q_INVOKABLE void refusePassword() const { unlocking.cancel(); }

Q_SIGNALS:
    /// The service has confirmed it.
    void saved();

private:
    Task<bool> confirmOwner(QPointer<QWindow> window);
    Task<std::optional<QByteArray>> askPassword(bool again);
    /// Ends early when the vault is locked meanwhile.
    Task<std::vector<VaultItem>> load();
    bool isOwn(const VaultItem& item) const;
    /// A new record whose saving got no answer, if the service has it.
    Task<std::optional<VaultItem>> findAdded(VaultDraft written);
    /// The draft is not what stands in the vault.
    bool hasChanges() const;
    /// Until what it gives goes.
    auto beginWriting();
    /// Without the one that has this id.
    std::vector<VaultItem> itemsWithout(const QString& id) const;

    /// What was being written when it was locked: shown to nobody until the person has unlocked it again.
    std::optional<VaultDraft> laidAside;
    /// Counts how often it was locked: what began before that has no say any longer.
    int generation = 0;
    RunningTask unlocking;
    Answer<QByteArray> password;
};
