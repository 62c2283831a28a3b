#pragma once

#include "ChatStore.h"

#include <QUrl>

class AccountPrivacy;
class DiscoverySetting;

/// What the account lets others see, as switches show it.
class PrivacySettingsModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(ChatStore*, store)
    /// Online status, last seen and read receipts; none until the service has told them.
    DERIVED(QList<bool>, states)
    /// Not every account has that choice.
    DERIVED(bool, offersTraining)
    DERIVED(bool, training)
    DERIVED(bool, saving)
    DERIVED(QString, error)
    /// Who finds the person; none for agents, who have no say in it.
    DERIVED(DiscoverySetting*, profile)
    DERIVED(DiscoverySetting*, number)
    /// Where the person's data can be downloaded, after signing in there.
    Q_PROPERTY(QUrl exportAddress READ exportAddress CONSTANT)

public:
    PrivacySettingsModel();

    QUrl exportAddress() const;
    Q_INVOKABLE void refresh();
    Q_INVOKABLE void change(int state, bool on);
    Q_INVOKABLE void allowTraining(bool allowed);

private:
    void follow();

    QPropertyNotifier storeChange;
};
