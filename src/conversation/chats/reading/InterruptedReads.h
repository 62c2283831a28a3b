#pragma once

#include "Chat.h"

/// The read reports of an account that the service hasn't confirmed yet. They are kept on the disk.
class InterruptedReads {
public:
    struct Marker {
        Marker() = default;
        Marker(const QString& chat, const QString& message, const std::optional<Chat>& row);

        /// Whether the report is still valid for the chat with this row.
        bool matches(const Chat& row) const;
        bool operator==(const Marker&) const = default;

        QString chat;
        /// The last message that was read.
        QString message;
        std::optional<QString> membership;
        /// Absent if the row wasn't known.
        std::optional<qint64> cleared;
    };

    explicit InterruptedReads(const QString& account);

    const std::vector<Marker>& saved() const { return markers; }
    void remember(const Marker& marker);
    /// Without a message, removes all reports of the chat.
    void forget(const QString& chat, const std::optional<QString>& message = std::nullopt);

private:
    void save() const;

    const QString key;
    std::vector<Marker> markers;
};
BOOST_DESCRIBE_STRUCT(InterruptedReads::Marker, (), (chat, message, membership, cleared))
