#pragma once

#include "ChatMessage.h"
#include "Task.h"

#include <set>

class Conversation;

/// A chat or a message that feedback is about, and the agents that can receive a report about it.
struct ChatFeedback {
    struct Recipient {
        QString id;
        QString name;
        bool operator==(const Recipient&) const = default;
    };
    /// The accounts of assistants, by the ids of the assistants.
    using Agents = std::map<QUuid, Person>;

    QString account;
    QString chat;
    std::optional<QString> message;
    /// The beginning of the message.
    QString preview;
    /// Sorted by name.
    std::vector<Recipient> recipients;
    /// The assistants that have received the message, but whose accounts aren't known yet.
    std::set<QUuid> pending;
    Agents recovered;

    /// Returns nothing if there is no agent for the feedback. `message` is null for the whole chat.
    static std::optional<ChatFeedback> about(Conversation& conversation, const ChatMessage* message,
                                             const Agents& recovered = {});

    bool has(const QString& recipient) const;
    /// The user has to select who receives a report.
    bool needsSelection() const { return recipients.size() > 1 || !pending.empty(); }
    /// Returns whether this is still valid in the chat and, for a report, whether `recipient` can still
    /// receive it.
    bool isCurrent(Conversation& conversation, const std::optional<QString>& recipient = {}) const;
};

/// Loads the accounts that aren't known yet.
Task<ChatFeedback> resolved(Conversation& conversation, ChatFeedback target);
