#pragma once

#include "ManagedVyn.h"

#include <QSet>

/// Which of the user's connectors one of their agents may use.
struct VynGrants {
    struct Grant {
        QString agentUserId;
        /// The connector.
        QString provider;
        /// Who has given it. Only those of the "creator" are the user's.
        QString source;
        bool operator==(const Grant&) const = default;
    };
    /// A connector, as the user gives it to the agent or takes it back.
    struct Service {
        QString id;
        QString name;
        bool granted;
        bool operator==(const Service&) const = default;
    };

    QString agentUserId;
    std::vector<Grant> grants;

    /// What can be given or taken back, in the order of its ids. Throws when the grants are another agent's.
    std::vector<Service> services(const QString& agent, const QSet<QString>& connected) const;

    static Task<std::vector<Service>> load(ManagedVyn vyn, Session session);
    /// Gives the service, or takes it back where it was given. Load them again afterwards.
    static Task<> change(Service service, ManagedVyn vyn, Session session);
};
BOOST_DESCRIBE_STRUCT(VynGrants::Grant, (), (agentUserId, provider, source))
BOOST_DESCRIBE_STRUCT(VynGrants::Service, (), (id, name, granted))
BOOST_DESCRIBE_STRUCT(VynGrants, (), (agentUserId, grants))
