#pragma once

#include "ConnectorsModel.h"
#include "DeferredObserver.h"

/// The texts on the page of a connector.
class ConnectorDetailModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Fact {
        QString title;
        QString value;
        bool operator==(const Fact&) const = default;
    };
    using Facts = RowModel<Fact, &Fact::title>;
    using Capability = Connector::Connection::Capability;
    using Capabilities = RowModel<Capability, &Capability::id>;

    /// Set once, while one of its connectors is selected.
    OBSERVED(ConnectorsModel*, list)
    DERIVED(QString, provider)
    DERIVED(QString, name)
    DERIVED(QString, description)
    DERIVED(bool, connected)
    /// The text of the button to sign in, or empty if the user can't or needn't sign in.
    DERIVED(QString, action)
    /// Shown instead of the button.
    DERIVED(QString, note)
    /// The status of the connection, or empty.
    DERIVED(QString, status)
    DERIVED(bool, healthy)
    /// The email address or name of the connected account.
    DERIVED(QString, account)
    ROWS(Facts, facts)
    /// The permissions that the connector requests when the user signs in.
    DERIVED(QString, accessTitle)
    DERIVED(QString, accessDetail)
    /// The permissions of the connection, and a remark about them if they are unknown or incomplete.
    ROWS(Capabilities, capabilities)
    DERIVED(QString, remark)
    /// The user chooses on a web page which files the connector can use.
    DERIVED(bool, choosesFiles)
    DERIVED(QString, question)
    DERIVED(QString, consequence)

public:
    Q_INVOKABLE void chooseFiles();

protected:
    void begin() override;

private:
    void update();
    void describeSetup(const Connector::Provider& provider, const QString& setup);
    void describeConnection(const Connector& connector);

    DeferredObserver changes{[this] { update(); }};
};
BOOST_DESCRIBE_STRUCT(ConnectorDetailModel::Fact, (), (title, value))
