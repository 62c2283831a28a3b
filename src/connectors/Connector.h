#pragma once

#include "Session.h"

#include <QStringList>
#include <boost/describe.hpp>

/// An outside service that agents can use, with the account's connection to it.
struct Connector {
    /// The service, as it is offered.
    struct Provider {
        struct ScopeOption {
            QString label;
            QString description;
            QStringList scopes;
            bool operator==(const ScopeOption&) const = default;
        };

        QString provider;
        QString name;
        QString description;
        bool supportsOauth;
        bool oauthConfigured;
        bool reportsGrantedScopes;
        QStringList defaultScopes;
        std::vector<ScopeOption> scopeOptions;
        bool operator==(const Provider&) const = default;

        /// The option that asks for just the usual scopes.
        std::optional<ScopeOption> defaultAccess() const;
    };
    struct Connection {
        struct Capability {
            QString id;
            QString label;
            bool granted;
            bool operator==(const Capability&) const = default;
        };

        QString provider;
        QString userId;
        /// "connected", or anything that needs another sign-in.
        QString status;
        std::optional<QString> accountName;
        std::optional<QString> accountEmail;
        std::optional<std::vector<Capability>> capabilities;
        /// Asked for, and not granted.
        std::optional<QStringList> missingScopes;
        std::optional<QString> createdAt;
        std::optional<QString> lastUsedAt;
        bool operator==(const Connection&) const = default;

        /// Whose account it is there.
        std::optional<QString> label() const;
    };
    /// One attempt to sign in, which the service has begun.
    struct Authorization {
        QString provider;
        QString authorizationUrl;
        QString state;

        /// Whether an address that this program is asked to open confirms this very attempt. It takes the
        /// address as it arrived.
        bool accepts(const QString& address) const;
    };
    enum class Status { available, connected, reconnectRequired, limited };

    Provider provider;
    std::optional<Connection> connection;
    bool operator==(const Connector&) const = default;

    const QString& id() const { return provider.provider; }
    const QString& name() const { return provider.name; }
    bool canSignIn() const;
    bool isConnected() const;
    Status status() const;
    static QString title(Status status);
    /// How it is set up; empty where it can't be.
    QString setup() const;
    bool matches(const QString& search) const;

    /// Never offered to the user.
    static bool isHidden(const QString& provider);
    /// Whether it is signed in to where an agent asks for it.
    static bool usesChatSignIn(const QString& provider);

    /// Those that the user can set up or has connected, in the order of their list.
    static Task<std::vector<Connector>> load(Session session);
    static Task<std::vector<Connection>> connections(Session session);

    /// Shows the person where to sign in, and gives the address that comes back.
    using Authenticate = std::function<Task<QString>(Authorization authorization)>;
    /// Throws when the sign-in is not confirmed. Load the connectors again afterwards.
    static Task<> connect(Connector connector, Session session, Authenticate authenticate);
    static Task<> disconnect(Connector connector, Session session);
};
BOOST_DESCRIBE_STRUCT(Connector::Provider::ScopeOption, (), (label, description, scopes))
BOOST_DESCRIBE_STRUCT(Connector::Provider, (),
                      (provider, name, description, supportsOauth, oauthConfigured, reportsGrantedScopes,
                       defaultScopes, scopeOptions))
BOOST_DESCRIBE_STRUCT(Connector::Connection::Capability, (), (id, label, granted))
BOOST_DESCRIBE_STRUCT(Connector::Connection, (),
                      (provider, userId, status, accountName, accountEmail, capabilities, missingScopes,
                       createdAt, lastUsedAt))
BOOST_DESCRIBE_STRUCT(Connector::Authorization, (), (provider, authorizationUrl, state))
