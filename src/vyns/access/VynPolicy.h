#pragma once

#include "Session.h"

/// What an agent may do without asking.
struct VynPolicy {
    enum class Setting { paused, requests, posts };

    /// Goes with every change, so that nobody undoes what was changed elsewhere.
    int version;
    /// It only listens to its owner.
    bool paused;
    bool manageContactRequests;
    bool allowPostEngagement;

    bool operator[](Setting setting) const;
    bool operator==(const VynPolicy&) const = default;

    static Task<VynPolicy> load(QString agent, Session session);
    /// Gives the policy as it is then.
    static Task<VynPolicy> change(VynPolicy known, Setting setting, bool on, QString agent, Session session);
};
BOOST_DESCRIBE_STRUCT(VynPolicy, (), (version, paused, manageContactRequests, allowPostEngagement))
