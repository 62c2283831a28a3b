#pragma once

#include <QDateTime>
#include <QString>
#include <optional>

struct ChatMessage;

/// Limits a search to one sender and a period of time.
struct MessageFilters {
    struct Sender {
        QString id;
        QString name;
        /// Ignores the name, which may change.
        bool operator==(const Sender& other) const { return id == other.id; }
    };

    std::optional<Sender> sender;
    /// The beginning of the period.
    std::optional<QDateTime> start;
    /// The end of the period, which isn't part of it.
    std::optional<QDateTime> end;

    bool operator==(const MessageFilters&) const = default;

    bool active() const { return sender || start || end; }
    bool includes(const ChatMessage& message) const;

    /// Starts or ends the period with the day of this moment; without one, that end is open. If no day would
    /// be left, the other end is moved.
    void setDay(const std::optional<QDateTime>& moment, bool first);

    // The period in the format of the service, which excludes both ends.
    std::optional<QString> after() const;
    std::optional<QString> before() const;
};
