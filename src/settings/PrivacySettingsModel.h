#pragma once

#include "ChatStore.h"

#include <QUrl>

class AccountPrivacy;
class DiscoverySetting;

/// The account's privacy settings, for switches.
class PrivacySettingsModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(ChatStore*, store)
    /// Whether others see the online status, last seen and read receipts; empty until loaded.
    DERIVED(QList<bool>, states)
    /// The account can choose whether its data may be used for training.
    DERIVED(bool, offersTraining)
    DERIVED(bool, training)
    DERIVED(bool, saving)
    DERIVED(QString, error)
    /// Who can find the user; null for agents, which can't change that.
    DERIVED(DiscoverySetting*, profile)
    DERIVED(DiscoverySetting*, number)
    /// The web page where the user can sign in and download their data.
    Q_PROPERTY(QUrl exportAddress READ exportAddress CONSTANT)

public:
    PrivacySettingsModel();

    QUrl exportAddress() const;
    Q_INVOKABLE void refresh();
    Q_INVOKABLE void change(int state, bool on);
    Q_INVOKABLE void allowTraining(bool allowed);

private:
    void follow();
};
