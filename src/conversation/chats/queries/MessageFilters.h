#pragma once

#include <QDateTime>
#include <QString>
#include <optional>

struct ChatMessage;

/// Narrows a search to one sender and a range of time.
struct MessageFilters {
    struct Sender {
        QString id;
        QString name;
        /// The name is only what the person is called at the moment.
        bool operator==(const Sender& other) const { return id == other.id; }
    };

    std::optional<Sender> sender;
    /// The first moment that counts.
    std::optional<QDateTime> start;
    /// The first moment that counts no longer.
    std::optional<QDateTime> end;

    bool operator==(const MessageFilters&) const = default;

    bool active() const { return sender || start || end; }
    bool includes(const ChatMessage& message) const;

    /// The range begins, or ends, with the day of this moment; none opens that end. The other end moves
    /// where no day would be left between them.
    void setDay(const std::optional<QDateTime>& moment, bool first);

    // The range as the service takes it: both bounds lie just outside.
    std::optional<QString> after() const;
    std::optional<QString> before() const;
};
