#pragma once

#include "SharedPart.h"

#include <QDateTime>
#include <QUuid>

struct ChatMessage;

/// A copy of a message that stays on this computer, even if the message is deleted.
struct SavedMessage {
    struct File {
        /// The name on the disk. For a missing file, its name in the chat.
        QString name;
        std::optional<double> seconds;
        bool missing = false;
        /// Identifies the attachment of a missing file that can still be downloaded.
        std::optional<QString> retryKey;

        bool operator==(const File&) const = default;
    };

    /// Not the id of the message.
    QUuid id = QUuid::createUuid();
    QString message;
    /// The id of the chat. Stored files use this name.
    QString room;
    /// The names of the chat and of people are those at the time of saving.
    QString chat;
    QString sender;
    std::optional<QDateTime> date;
    QString text;
    Boxed<std::vector<SharedPart>> sharedParts;
    /// One for each attachment, in their order.
    std::vector<File> files;

    bool operator==(const SavedMessage&) const = default;

    /// Creates a copy without the files.
    static SavedMessage of(const ChatMessage& message, const QString& chat);

    std::vector<SharedCard> cards() const;
    /// The text, unless a card says the same.
    QString caption() const;
    /// A summary in one line.
    QString preview() const;
    bool matches(const QString& query) const;
    bool canForward() const;
    /// The parts that are forwarded, without missing files.
    std::vector<SharedPart> forwardingParts() const;
};
BOOST_DESCRIBE_STRUCT(SavedMessage::File, (), (name, seconds, missing, retryKey))
BOOST_DESCRIBE_STRUCT(SavedMessage, (), (id, message, room, chat, sender, date, text, sharedParts, files))
