#pragma once

#include "ChatPart.h"
#include "HistoryPage.h"

#include <QDate>

/// Finds where a day begins in a chat, also in history that is not loaded.
class ChatDays : public ChatPart {
public:
    using ChatPart::ChatPart;

    /// The first message of the day; none when nothing was said. Throws when the service can't be asked.
    Task<std::optional<QString>> firstMessage(QDate day);

private:
    struct Range {
        QDateTime start;
        QDateTime end;
    };
    /// How some messages lie beside a day.
    struct View {
        /// Some are older than the day.
        bool earlier = false;
        /// Some are not.
        bool later = false;
        /// The newest is from after the day.
        bool passed = false;
        /// The first that can be shown of the day.
        std::optional<QString> first;
    };

    Task<HistoryPage> pageThrough(qint64 sequence);
    bool counts(const ChatMessage& message) const;
    View inspect(const std::vector<SharedMessage>& messages, const std::vector<SharedMessage>& transcript,
                 const Range& day) const;
    View inspect(const HistoryPage& page, const Range& day) const;
};
