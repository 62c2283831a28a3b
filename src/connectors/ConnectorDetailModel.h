#pragma once

#include "ConnectorsModel.h"
#include "Follower.h"

/// The page of one connector: what it is, whose account is connected, and what that may do.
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

    /// Has a page open, and stays as it is.
    OBSERVED(ConnectorsModel*, list)
    DERIVED(QString, provider)
    DERIVED(QString, name)
    DERIVED(QString, description)
    DERIVED(bool, connected)
    /// What its button says; empty where there is nothing to sign in to.
    DERIVED(QString, action)
    /// Stands in the button's place.
    DERIVED(QString, note)
    /// How it is connected; empty without a connection.
    DERIVED(QString, status)
    DERIVED(bool, healthy)
    /// Whose account it is there.
    DERIVED(QString, account)
    ROWS(Facts, facts)
    /// What it asks for when it is connected.
    DERIVED(QString, accessTitle)
    DERIVED(QString, accessDetail)
    /// What the connection may do, or else what is to be said of that.
    ROWS(Capabilities, capabilities)
    DERIVED(QString, remark)
    /// Its files are chosen on a page of the service.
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

    Follower changes{[this] { update(); }};
};
BOOST_DESCRIBE_STRUCT(ConnectorDetailModel::Fact, (), (title, value))
