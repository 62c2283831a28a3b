#pragma once

#include "ChatMessage.h"
#include "Task.h"

#include <set>

class Conversation;

/// What feedback is about: a chat, or one message of it. And the agents to whom a report of it may go.
struct ChatFeedback {
    struct Recipient {
        QString id;
        QString name;
        bool operator==(const Recipient&) const = default;
    };
    /// The accounts of assistants.
    using Agents = std::map<QUuid, Person>;

    QString account;
    QString chat;
    std::optional<QString> message;
    /// The beginning of the message.
    QString preview;
    /// By name.
    std::vector<Recipient> recipients;
    /// Assistants that have got the message, and whose accounts are not known.
    std::set<QUuid> pending;
    Agents recovered;

    /// None where nobody could be told. Null for the chat as a whole.
    static std::optional<ChatFeedback> about(Conversation& room, const ChatMessage* message,
                                             const Agents& recovered = {});

    bool has(const QString& recipient) const;
    /// The user has to say whom a report is for.
    bool needsSelection() const { return recipients.size() > 1 || !pending.empty(); }
    /// Whether it still holds in the chat; for a report, whether it may still go to this recipient.
    bool isCurrent(Conversation& room, const std::optional<QString>& recipient = {}) const;
};

/// Asks the service for the accounts that are not known.
Task<ChatFeedback> resolved(Conversation& room, ChatFeedback target);
