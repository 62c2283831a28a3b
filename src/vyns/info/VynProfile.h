#pragma once

#include "Session.h"

struct VynProfile;

/// One of the user's agents, as its pages carry it around.
struct VynIdentity {
    /// Its assistant id: that of its profile.
    QString id;
    /// Its direct chat with its owner.
    QString chat;
    /// Its own account, which its messages come from.
    QString agent;

    bool operator==(const VynIdentity&) const = default;

    /// Throws when the agent is no longer the user's.
    static Task<VynProfile> profile(VynIdentity vyn, Session session);
};
BOOST_DESCRIBE_STRUCT(VynIdentity, (), (id, chat, agent))

/// One of the user's agents with its computer, as the service tells of it.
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
        /// "setting_up", "failed", "cli_connected", and others that mean none of these.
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
            /// Its workspace on that computer.
            std::optional<QString> agentName;
            std::optional<QString> machineId;
            std::optional<QString> conversationId;

            bool operator==(const Target&) const = default;
            BOOST_DESCRIBE_CLASS(Target, (), (kind, sandboxId, agentName, machineId, conversationId), (), ())
        };

        std::optional<QString> runtime;
        std::optional<QString> runtimeBoundAt;
        std::optional<Target> runtimeTarget;
        /// The one before the last move.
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

    /// It has no computer, and none is being set up.
    bool available() const;
    bool matches(const VynIdentity& vyn, const QString& owner) const;
    /// The computer on which it runs in that workspace.
    std::optional<QString> localMachine(const QString& workspace) const;
};
BOOST_DESCRIBE_STRUCT(VynProfile, (),
                      (isPrimary, userId, projectId, id, creatorUserId, accountUserId, conversationId,
                       displayName, agentUser, sandboxId, setupState, settings))
