#pragma once

#include "Connector.h"
#include "DecisionModel.h"

/// The connector that an agent wants to use, and the sign-in that it may take.
class ConnectorReviewModel : public DecisionModel {
    Q_OBJECT
    QML_ELEMENT

    /// Of the service; empty until it is known.
    DERIVED(QString, provider)
    DERIVED(QString, name)
    /// Whose account is connected, or what to do.
    DERIVED(QString, account)
    DERIVED(bool, connected)
    /// The connection lacks something that was asked for.
    DERIVED(bool, limited)
    /// What the agent wants it for.
    DERIVED(QStringList, details)

    DERIVED(bool, loading)
    /// The person is signing in, in their browser.
    DERIVED(bool, connecting)
    /// Empty for no reason.
    DERIVED(QString, failure)

public:
    ConnectorReviewModel();

    Q_INVOKABLE void retry();
    Q_INVOKABLE void signIn();
    /// Signs in where that is still needed, and approves then.
    Q_INVOKABLE void connectAndApprove();

private:
    Task<> load();
    Task<> prepare(bool approves);

    ObservedValue<std::optional<Connector>> service;
    QPropertyNotifier arrival;
    TaskScope scope;
};
