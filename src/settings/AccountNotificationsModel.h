#pragma once

#include "ChatStore.h"
#include "ViewModel.h"

/// The account's notification settings, for switches.
class AccountNotificationsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QStringList titles READ titles CONSTANT)
    /// Set once.
    OBSERVED(ChatStore*, store)
    /// Whether each of the `titles` is on; empty until the settings are loaded.
    DERIVED(QList<bool>, states)
    DERIVED(bool, saving)
    DERIVED(bool, failed)

public:
    QStringList titles() const;
    Q_INVOKABLE void refresh();
    Q_INVOKABLE void save(int choice, bool on);

protected:
    void begin() override;
};
