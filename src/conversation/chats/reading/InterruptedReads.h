#pragma once

#include "Chat.h"

/// The read reports of one account that the service has not confirmed. They outlive the program, and chats
/// that have changed too much for them.
class InterruptedReads {
public:
    struct Marker {
        Marker() = default;
        Marker(const QString& chat, const QString& message, const std::optional<Chat>& row);

        /// Whether the report still means something in the chat that has this row.
        bool matches(const Chat& row) const;
        bool operator==(const Marker&) const = default;

        QString chat;
        /// The chat was read up to this one.
        QString message;
        std::optional<QString> membership;
        /// None when the row was not known.
        std::optional<qint64> cleared;
    };

    explicit InterruptedReads(const QString& account);

    const std::vector<Marker>& saved() const { return markers; }
    void remember(const Marker& marker);
    /// Without a message, all of the chat.
    void forget(const QString& chat, const std::optional<QString>& message = std::nullopt);

private:
    void save() const;

    const QString key;
    std::vector<Marker> markers;
};
BOOST_DESCRIBE_STRUCT(InterruptedReads::Marker, (), (chat, message, membership, cleared))
