#pragma once

#include "AppStateViewModel.h"
#include "Connector.h"
#include "RowModel.h"
#include "ViewModel.h"

/// The connectors of the signed-in account, and the one thing that is done with them at a time.
class ConnectorsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString provider;
        QString name;
        /// Whose account it is there.
        QString account;
        /// Stands where it can't be signed in to here.
        QString setup;
        /// Why it needs another sign-in; empty for no reason.
        QString warning;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::provider>;

    // Somebody is signed in. It stays as it is.
    OBSERVED(AppStateViewModel*, app)
    OBSERVED(QString, search)
    /// Of which connector the page is open.
    OBSERVED(QString, selected)
    DERIVED(QString, account)
    // Those that fit the search
    ROWS(Rows, connected)
    ROWS(Rows, available)
    /// There is nothing to search in.
    DERIVED(bool, empty)
    /// The service still has the one whose page is open.
    DERIVED(bool, pageOpen)
    DERIVED(bool, busy)
    /// The person is signing in, in their browser. They may have closed its page, which nobody tells.
    DERIVED(bool, signingIn)
    /// Why the last thing has not worked; empty for no reason.
    DERIVED(QString, failure)

public:
    ConnectorsModel();

    /// In place of whatever is done now, a sign-in above all.
    Q_INVOKABLE void load();
    /// Opens the page of the first one found.
    Q_INVOKABLE void openFirst();
    // Of the one whose page is open
    Q_INVOKABLE void connectSelected();
    Q_INVOKABLE void disconnectSelected();

    /// Whose page is open.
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
    /// As they were loaded last.
    ObservedValue<std::vector<Connector>> connectors;
    std::vector<QPropertyNotifier> changes;
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(ConnectorsModel::Row, (), (provider, name, account, setup, warning))
