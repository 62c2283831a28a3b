#pragma once

#include <QUuid>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

struct VynIdentity;

/// The programs of an account's agents that are connected to the service, wherever they run.
struct CloudWorkers {
    struct Metadata {
        std::optional<QString> assistantId;
        std::optional<QString> primaryConversationId;
        std::optional<QString> sandboxId;
        /// The engine that it works with.
        std::optional<QString> agentType;
        BOOST_DESCRIBE_CLASS(Metadata, (), (assistantId, primaryConversationId, sandboxId, agentType), (), ())
    };
    struct Worker {
        QString clientId;
        /// "idle", "busy", and others that mean that it can't be used.
        QString status;
        bool isSandbox;
        Metadata metadata;
        BOOST_DESCRIBE_CLASS(Worker, (), (clientId, status, isSandbox, metadata), (), ())
    };

    QString userId;
    std::vector<Worker> managedCliClients;

    /// The engine of that client, provided that it is this owner's agent in that computer.
    std::optional<QString> runtime(const QString& client, const QUuid& sandbox, const VynIdentity& vyn,
                                   const QString& owner) const;
};
BOOST_DESCRIBE_STRUCT(CloudWorkers, (), (userId, managedCliClients))
