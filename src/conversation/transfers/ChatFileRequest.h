#pragma once

#include "Draft.h"
#include "Json.h"

#include <tuple>

struct ChatMessage;

/// A file on an agent's computer that its message names, and that it is asked to send.
struct ChatFileRequest {
    /// An agent as the service lists it for a group.
    struct Participant {
        struct Identity {
            QString id;
            bool operator==(const Identity&) const = default;
        };

        QString assistantId;
        QString userId;
        std::optional<Identity> agentUser;
        bool operator==(const Participant&) const = default;
    };
    struct Addressed {
        Draft draft;
        /// In a group, the agent that is asked.
        std::optional<Participant> recipient;
    };

    QString message;
    QString path;
    bool operator<(const ChatFileRequest& other) const {
        return std::tie(message, path) < std::tie(other.message, other.path);
    }

    QString prompt() const;
    /// What is sent to ask for it. Throws when the message names no such file, or when it isn't clear which
    /// agent of the group to ask.
    Addressed draft(const ChatMessage& source, const std::optional<std::vector<Participant>>& group) const;
};
BOOST_DESCRIBE_STRUCT(ChatFileRequest::Participant::Identity, (), (id))
BOOST_DESCRIBE_STRUCT(ChatFileRequest::Participant, (), (assistantId, userId, agentUser))
