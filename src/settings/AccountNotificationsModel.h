#pragma once

#include "ChatStore.h"
#include "ViewModel.h"

/// The account's choices about notifications, as switches show them.
class AccountNotificationsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QStringList titles READ titles CONSTANT)
    /// Set once.
    OBSERVED(ChatStore*, store)
    /// One for each title; none until the service has told them.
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
