#pragma once

#include "Session.h"

/// What an agent may do without asking its owner.
struct VynPolicy {
    enum class Setting { paused, requests, posts };

    /// Sent with each change, so that the service can reject a change that is based on an outdated policy.
    int version;
    /// Whether the agent only reads the direct chat with its owner.
    bool paused;
    bool manageContactRequests;
    bool allowPostEngagement;

    bool operator[](Setting setting) const;
    bool operator==(const VynPolicy&) const = default;

    static Task<VynPolicy> load(QString agent, Session session);
    /// Returns the new policy.
    static Task<VynPolicy> change(VynPolicy known, Setting setting, bool on, QString agent, Session session);
};
BOOST_DESCRIBE_STRUCT(VynPolicy, (), (version, paused, manageContactRequests, allowPostEngagement))
