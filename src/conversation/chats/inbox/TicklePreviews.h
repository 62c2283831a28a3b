#pragma once

#include "Chat.h"

struct ChatEvent;
struct ChatMessage;

/// The service has no preview for a nudge: the inbox shows what the program remembers of it.
class TicklePreviews {
public:
    void record(const ChatEvent& event, const QString& reader);
    /// Nothing is kept of a message that is no nudge.
    void record(const ChatMessage& message, const QString& reader);
    /// Only the row's last message itself can tell whether it is a nudge.
    bool needsLookup(const Chat& row) const;
    /// The row with the nudge, when that is its last message.
    Chat applying(Chat row) const;

private:
    /// The newest message of a chat.
    struct Newest {
        QString room;
        QString id;
        /// What the reader reads of a nudge; none for other messages.
        std::optional<QString> line;
    };
    void remember(Newest newest);

    /// The last one has come last.
    std::vector<Newest> recent;
};
