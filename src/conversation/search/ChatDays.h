#pragma once

#include "ChatPart.h"
#include "HistoryPage.h"

#include <QDate>

/// Finds the first message of a day in a chat, even if it hasn't been loaded.
class ChatDays : public ChatPart {
public:
    using ChatPart::ChatPart;

    /// Returns nothing if there are no messages on that day. Throws if the service can't be reached.
    Task<std::optional<QString>> firstMessage(QDate day);

private:
    struct Range {
        QDateTime start;
        QDateTime end;
    };
    /// Where some messages are in relation to a day.
    struct View {
        /// Some messages are older than the day.
        bool hasEarlierMessages = false;
        /// Some messages are from that day or later.
        bool hasLaterMessages = false;
        /// The newest message is from after the day.
        bool passed = false;
        /// The first visible message of the day.
        std::optional<QString> first;
    };

    Task<HistoryPage> pageThrough(qint64 sequence);
    bool counts(const ChatMessage& message) const;
    View inspect(const std::vector<SharedMessage>& messages, const std::vector<SharedMessage>& transcript,
                 const Range& day) const;
    View inspect(const HistoryPage& page, const Range& day) const;
};
