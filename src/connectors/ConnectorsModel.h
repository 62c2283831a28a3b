#pragma once

#include "AppStateViewModel.h"
#include "Connector.h"
#include "RowModel.h"
#include "ViewModel.h"

/// The connectors of the signed-in account. Only one operation on them runs at a time.
class ConnectorsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString provider;
        QString name;
        /// The email address or name of the connected account, or empty.
        QString account;
        /// How to set up the connector if that isn't possible on this computer; otherwise empty.
        QString setup;
        /// Why the user has to sign in again, or empty.
        QString warning;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::provider>;

    // Set once, while an account is signed in.
    OBSERVED(AppStateViewModel*, app)
    OBSERVED(QString, search)
    /// The id of the connector whose page is open, or empty.
    OBSERVED(QString, selected)
    DERIVED(QString, account)
    // The connectors that match the search
    ROWS(Rows, connected)
    ROWS(Rows, available)
    /// There are no connectors, even without a search.
    DERIVED(bool, empty)
    /// `selected` is the id of a loaded connector.
    DERIVED(bool, pageOpen)
    DERIVED(bool, busy)
    /// The user is signing in with the browser, or has closed the page there.
    DERIVED(bool, signingIn)
    /// Why the last operation has failed, or empty.
    DERIVED(QString, failure)

public:
    ConnectorsModel();

    /// Loads the connectors. This cancels any other operation, such as a sign-in.
    Q_INVOKABLE void load();
    /// Opens the page of the first connector that matches the search.
    Q_INVOKABLE void openFirst();
    // For the selected connector
    Q_INVOKABLE void connectSelected();
    Q_INVOKABLE void disconnectSelected();

    /// The connector whose page is open.
    ObservedValue<std::optional<Connector>> page;

protected:
    void begin() override;

private:
    using Work = std::function<Task<>()>;

    void update();
    void start(Work work);
    Task<> run(Work work);
    Task<> read();
    Task<> signInTo(Connector connector);
    Task<> disconnectFrom(Connector connector);

    std::optional<Session> session;
    /// All connectors, as they were loaded last.
    ObservedValue<std::vector<Connector>> connectors;
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(ConnectorsModel::Row, (), (provider, name, account, setup, warning))
