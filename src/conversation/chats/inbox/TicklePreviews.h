#pragma once

#include "Chat.h"

struct ChatEvent;
struct ChatMessage;

/// Previews of nudges for the inbox, remembered by the program because the service has none.
class TicklePreviews {
public:
    void record(const ChatEvent& event, const QString& reader);
    /// Does nothing if the message isn't a nudge.
    void record(const ChatMessage& message, const QString& reader);
    /// Whether the row's last message has to be loaded to find out if it is a nudge.
    bool needsLookup(const Chat& row) const;
    /// Adds the preview to the row if its last message is a nudge.
    Chat applying(Chat row) const;

private:
    struct Newest {
        QString conversation;
        QString id;
        /// The text shown to `reader` for a nudge; absent for other messages.
        std::optional<QString> line;
    };
    void remember(Newest newest);

    /// The most recent one is the last.
    std::vector<Newest> recent;
};
