#pragma once

#include <QUuid>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

struct VynIdentity;

/// The runtime clients of an account's agents that are connected to the service, in the cloud or elsewhere.
struct CloudWorkers {
    struct Metadata {
        std::optional<QString> assistantId;
        std::optional<QString> primaryConversationId;
        std::optional<QString> sandboxId;
        /// The `wireName` of the engine that it uses.
        std::optional<QString> agentType;
        BOOST_DESCRIBE_CLASS(Metadata, (), (assistantId, primaryConversationId, sandboxId, agentType), (), ())
    };
    struct Worker {
        QString clientId;
        /// "idle" or "busy". With any other status, the client can't be used.
        QString status;
        bool isSandbox;
        Metadata metadata;
        BOOST_DESCRIBE_CLASS(Worker, (), (clientId, status, isSandbox, metadata), (), ())
    };

    QString userId;
    std::vector<Worker> managedCliClients;

    /// Returns the engine of the client, or nothing if the client isn't this agent on this cloud computer.
    std::optional<QString> runtime(const QString& client, const QUuid& sandbox, const VynIdentity& vyn,
                                   const QString& owner) const;
};
BOOST_DESCRIBE_STRUCT(CloudWorkers, (), (userId, managedCliClients))
