#pragma once

#include "Connector.h"
#include "DecisionModel.h"

/// Loads the connector that an agent wants to use, and signs in if necessary.
class ConnectorReviewModel : public DecisionModel {
    Q_OBJECT
    QML_ELEMENT

    /// The id of the connector, or empty until it has been loaded.
    DERIVED(QString, provider)
    DERIVED(QString, name)
    /// The name of the connected account, or a request to sign in.
    DERIVED(QString, account)
    DERIVED(bool, connected)
    /// The connection lacks some of the requested permissions.
    DERIVED(bool, limited)
    /// Why the agent needs the connector.
    DERIVED(QStringList, details)

    DERIVED(bool, loading)
    /// The person is signing in with their browser.
    DERIVED(bool, connecting)
    /// The error message, or empty.
    DERIVED(QString, failure)

public:
    ConnectorReviewModel();

    Q_INVOKABLE void retry();
    Q_INVOKABLE void signIn();
    /// Signs in if necessary, and then approves.
    Q_INVOKABLE void connectAndApprove();

private:
    Task<> load();
    Task<> prepare(bool approves);

    ObservedValue<std::optional<Connector>> service;
    TaskScope scope;
};
