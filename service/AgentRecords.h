#pragma once

#include <QString>
#include <boost/describe.hpp>
#include <vector>

namespace service {

/// What an agent may do. Its id is the agent's.
struct AgentPolicy {
    QString id;
    /// Counts the changes, so that two owners' devices don't undo each other's.
    int version = 1;
    bool paused = false;
    bool manageContactRequests = false;
    bool allowPostEngagement = true;
    /// Providers of its owner's connections that it may use.
    std::vector<QString> grants;
};
BOOST_DESCRIBE_STRUCT(AgentPolicy, (),
                      (id, version, paused, manageContactRequests, allowPostEngagement, grants))

/// A page that an agent has built for a chat.
struct Artifact {
    QString id;
    QString chat;
    QString author;
    QString title;
    int revision = 1;
    QString html;
    QString created;
};
BOOST_DESCRIBE_STRUCT(Artifact, (), (id, chat, author, title, revision, html, created))

} // namespace service
