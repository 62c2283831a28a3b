#pragma once

#include "Session.h"

struct VynProfile;

/// The ids that identify one of the user's agents.
struct VynIdentity {
    /// The assistant id, which is the `id` of its `VynProfile`.
    QString id;
    /// The id of its direct chat with its owner.
    QString chat;
    /// The id of its own account, which sends its messages.
    QString agent;

    bool operator==(const VynIdentity&) const = default;

    /// Loads the agent's profile. Throws if the agent doesn't belong to the user any more.
    static Task<VynProfile> profile(VynIdentity vyn, Session session);
};
BOOST_DESCRIBE_STRUCT(VynIdentity, (), (id, chat, agent))

/// One of the user's agents and where it runs, as the service describes it.
struct VynProfile {
    struct Agent {
        std::optional<QString> id;
        std::optional<QString> displayName;
        std::optional<QString> username;
        std::optional<QString> avatarUrl;

        bool operator==(const Agent&) const = default;
        BOOST_DESCRIBE_CLASS(Agent, (), (id, displayName, username, avatarUrl), (), ())
    };
    struct Setup {
        /// "setting_up", "failed", "cli_connected", or another state that needs no special handling.
        QString state;

        bool operator==(const Setup&) const = default;
        BOOST_DESCRIBE_CLASS(Setup, (), (state), (), ())
    };
    struct Settings {
        /// Where an agent runs.
        struct Target {
            /// "local" for a person's computer, "sandbox" for one in the cloud.
            QString kind;
            std::optional<QString> sandboxId;
            /// The agent's workspace on that computer.
            std::optional<QString> agentName;
            std::optional<QString> machineId;
            std::optional<QString> conversationId;

            bool operator==(const Target&) const = default;
            BOOST_DESCRIBE_CLASS(Target, (), (kind, sandboxId, agentName, machineId, conversationId), (), ())
        };

        std::optional<QString> runtime;
        std::optional<QString> runtimeBoundAt;
        std::optional<Target> runtimeTarget;
        /// The target before the last move.
        std::optional<Target> leftRuntimeTarget;
        std::optional<bool> cliBound;

        bool operator==(const Settings&) const = default;
        BOOST_DESCRIBE_CLASS(Settings, (),
                             (runtime, runtimeBoundAt, runtimeTarget, leftRuntimeTarget, cliBound), (), ())
    };

    std::optional<bool> isPrimary;
    std::optional<QString> userId;
    std::optional<QString> projectId;
    QString id;
    std::optional<QString> creatorUserId;
    QString accountUserId;
    std::optional<QString> conversationId;
    std::optional<QString> displayName;
    std::optional<Agent> agentUser;
    std::optional<QString> sandboxId;
    std::optional<Setup> setupState;
    Settings settings;

    bool operator==(const VynProfile&) const = default;

    /// Whether the agent can get a computer: it has none, and none is being set up.
    bool available() const;
    bool matches(const VynIdentity& vyn, const QString& owner) const;
    /// Returns the id of the person's computer if the agent runs there in this workspace.
    std::optional<QString> localMachine(const QString& workspace) const;
};
BOOST_DESCRIBE_STRUCT(VynProfile, (),
                      (isPrimary, userId, projectId, id, creatorUserId, accountUserId, conversationId,
                       displayName, agentUser, sandboxId, setupState, settings))
