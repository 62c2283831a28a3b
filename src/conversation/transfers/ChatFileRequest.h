#pragma once

#include "Draft.h"
#include "Json.h"

#include <tuple>

struct ChatMessage;

/// A file on an agent's computer that the agent's message mentions, and that the user requests.
struct ChatFileRequest {
    /// An agent of a group, as the service returns it.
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
        /// The agent that receives the request, in a group.
        std::optional<Participant> recipient;
    };

    QString message;
    QString path;
    bool operator<(const ChatFileRequest& other) const {
        return std::tie(message, path) < std::tie(other.message, other.path);
    }

    QString prompt() const;
    /// The message that requests the file. Throws if `source` mentions no such file, or if it isn't clear
    /// which agent of the group has to be asked.
    Addressed draft(const ChatMessage& source, const std::optional<std::vector<Participant>>& group) const;
};
BOOST_DESCRIBE_STRUCT(ChatFileRequest::Participant::Identity, (), (id))
BOOST_DESCRIBE_STRUCT(ChatFileRequest::Participant, (), (assistantId, userId, agentUser))
