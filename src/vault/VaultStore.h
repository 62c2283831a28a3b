#pragma once

#include "Observed.h"
#include "Session.h"
#include "SharedPromise.h"
#include "VaultDraft.h"

#include <QPointer>
#include <QWindow>
#include <QtQml/qqmlregistration.h>

/// The account's vault. Only the computer's user can unlock it. Its records are only kept in memory, until
/// the vault is locked.
class VaultStore : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the session.")
    DERIVED(bool, unlocked)
    /// An operation is running, and no other one can start, except for `lock`.
    DERIVED(bool, busy)
    /// A record is being saved or deleted.
    DERIVED(bool, writing)
    /// The records could not be loaded.
    DERIVED(bool, unavailable)
    /// Why the last operation has failed, or empty.
    OBSERVED(QString, error)
    /// `draft` is set.
    DERIVED(bool, editing)
    /// The desktop has no dialog for the user's password, so a sheet has to ask for it.
    DERIVED(bool, askingPassword)
    /// The entered password is being checked.
    DERIVED(bool, checkingPassword)
    /// The last password was wrong, and the user can try again.
    DERIVED(bool, passwordWasWrong)

public:
    explicit VaultStore(Session session);
    void end() override {
        lock();
        suspendedDraft = std::nullopt;
    }

    /// The records. The one that was saved last is the first.
    ObservedValue<std::vector<VaultItem>> items;
    /// The record that is being edited.
    ObservedValue<std::optional<VaultDraft>> draft;

    // These functions never fail: see `error`.
    using Authenticate = std::function<Task<bool>()>;
    /// Asks the user to authenticate, and opens the vault. Does nothing unless `window` has the focus.
    Task<> unlock(QPointer<QWindow> window);
    Task<> unlockWithAuthentication(Authenticate authenticate);
    Task<> reload();
    Task<> save();
    Task<> remove();
    /// Locks the vault immediately. A running save or deletion still ends.
    Q_INVOKABLE void lock();

    // For views, which don't wait for the result
    Q_INVOKABLE void startUnlocking();
    Q_INVOKABLE void startReloading() { scope.start(reload()); }
    void startSaving() { scope.start(save()); }
    void startRemoving() { scope.start(remove()); }

    Q_INVOKABLE void givePassword(const QString& text) const { password.resolve(text.toUtf8()); }
    Q_INVOKABLE void refusePassword() const { unlocking.cancel(); }

Q_SIGNALS:
    /// Emitted when the service has confirmed that the record is saved.
    void saved();

private:
    Task<bool> confirmOwner(QPointer<QWindow> window);
    Task<std::optional<QByteArray>> askPassword(bool again);
    /// Returns early if the vault is locked.
    Task<std::vector<VaultItem>> load();
    bool isOwn(const VaultItem& item) const;
    /// Returns the saved record if the service has stored the draft, but its response was lost.
    Task<std::optional<VaultItem>> findAdded(VaultDraft written);
    /// Returns whether the draft has unsaved changes.
    bool hasChanges() const;
    /// Sets `busy` and `writing` until the returned object is destroyed.
    auto beginWriting();
    std::vector<VaultItem> itemsWithout(const QString& id) const;

    /// The draft that was being edited when the vault was locked. It is restored after unlocking.
    std::optional<VaultDraft> suspendedDraft;
    /// Incremented when the vault is locked. Operations that began before have no effect any more.
    int generation = 0;
    RunningTask unlocking;
    SharedPromise<QByteArray> password;
};
