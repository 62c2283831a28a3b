#pragma once

#include "ManagedVyn.h"

#include <QSet>

/// The user's connectors that one of their agents may use.
struct VynGrants {
    struct Grant {
        QString agentUserId;
        /// The id of the connector.
        QString provider;
        /// Who has granted it: "creator" is the user.
        QString source;
        bool operator==(const Grant&) const = default;
    };
    /// A connector that the user can grant to the agent, or revoke.
    struct Service {
        QString id;
        QString name;
        bool granted;
        bool operator==(const Service&) const = default;
    };

    QString agentUserId;
    std::vector<Grant> grants;

    /// Returns the connectors that can be granted or revoked, sorted by id. Throws if the grants belong to
    /// another agent.
    std::vector<Service> services(const QString& agent, const QSet<QString>& connected) const;

    static Task<std::vector<Service>> load(ManagedVyn vyn, Session session);
    /// Grants the connector, or revokes it if it is granted. Reload the connectors afterwards.
    static Task<> change(Service service, ManagedVyn vyn, Session session);
};
BOOST_DESCRIBE_STRUCT(VynGrants::Grant, (), (agentUserId, provider, source))
BOOST_DESCRIBE_STRUCT(VynGrants::Service, (), (id, name, granted))
BOOST_DESCRIBE_STRUCT(VynGrants, (), (agentUserId, grants))
