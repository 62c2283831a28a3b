#pragma once

#include "SharedPart.h"

#include <QDateTime>
#include <QUuid>

struct ChatMessage;

/// A copy of a message that stays on this computer, whatever becomes of the message.
struct SavedMessage {
    struct File {
        /// On the disk; for one that is missing, what it is called in the chat.
        QString name;
        std::optional<double> seconds;
        bool missing = false;
        /// Names the attachment of a missing one that may still be had.
        std::optional<QString> retryKey;

        bool operator==(const File&) const = default;
    };

    /// Not the message's own.
    QUuid id = QUuid::createUuid();
    QString message;
    QString room;
    /// The title of the chat, and the other names, are those of that time.
    QString chat;
    QString sender;
    std::optional<QDateTime> date;
    QString text;
    Boxed<std::vector<SharedPart>> sharedParts;
    /// One for each attachment, in their order.
    std::vector<File> files;

    bool operator==(const SavedMessage&) const = default;

    /// Without its files.
    static SavedMessage of(const ChatMessage& message, const QString& chat);

    std::vector<SharedCard> cards() const;
    /// The text, unless a card says the same.
    QString caption() const;
    /// One line that stands for it.
    QString preview() const;
    bool matches(const QString& query) const;
    bool canForward() const;
    /// Those that go along when it is forwarded: missing files don't.
    std::vector<SharedPart> forwardingParts() const;
};
BOOST_DESCRIBE_STRUCT(SavedMessage::File, (), (name, seconds, missing, retryKey))
BOOST_DESCRIBE_STRUCT(SavedMessage, (), (id, message, room, chat, sender, date, text, sharedParts, files))
