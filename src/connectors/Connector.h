#pragma once

#include "Session.h"

#include <QStringList>
#include <boost/describe.hpp>

/// An outside service that agents can use, with the account's connection to it.
struct Connector {
    /// The outside service, and the permissions that it offers.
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

        /// Returns the option that requests exactly the default scopes.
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
        /// The scopes that were requested, but not granted.
        std::optional<QStringList> missingScopes;
        std::optional<QString> createdAt;
        std::optional<QString> lastUsedAt;
        bool operator==(const Connection&) const = default;

        /// Returns the email address or name of the account at the outside service.
        std::optional<QString> label() const;
    };
    /// A sign-in that has been started, but not confirmed yet.
    struct Authorization {
        QString provider;
        QString authorizationUrl;
        QString state;

        /// Returns whether `address` confirms this sign-in. It has to be the unchanged text of the address
        /// that the program was asked to open.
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
    /// How to set up the connector, or empty if that isn't possible.
    QString setup() const;
    bool matches(const QString& search) const;

    /// Returns whether the connector is never shown to the user.
    static bool isHidden(const QString& provider);
    /// Returns whether the user can sign in from a chat, when an agent asks for it.
    static bool usesChatSignIn(const QString& provider);

    /// Loads the connectors that the user can set up or has connected, in the order of the list.
    static Task<std::vector<Connector>> load(Session session);
    static Task<std::vector<Connection>> connections(Session session);

    /// Opens the page for signing in, and returns the address that this page leads back to.
    using Authenticate = std::function<Task<QString>(Authorization authorization)>;
    /// Throws if the sign-in isn't confirmed. Call `load` again afterwards.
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
