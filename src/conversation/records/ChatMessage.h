#pragma once

#include "MessageContent.h"
#include "MessageMetadata.h"
#include "Person.h"

#include <QDateTime>
#include <QSet>

struct Chat;

/// One message of a chat. It is never changed in place: a changed message arrives as a new record with the
/// same `messageId`.
struct ChatMessage {
    using Content = MessageContent;
    using Part = MessagePart;
    using Metadata = MessageMetadata;

    struct Author {
        /// The agent on whose behalf the message was written.
        struct Assistant {
            std::optional<QString> id;
            std::optional<QString> displayName;
            bool operator==(const Assistant&) const = default;
        };

        Person user;
        /// "user", "assistant", "system" or "tool".
        QString role;
        Boxed<Assistant> assistant;
        bool operator==(const Author&) const = default;

        QString name() const;
    };
    struct Mention {
        QString userId;
        bool operator==(const Mention&) const = default;
    };
    /// The line that is shown for a finished call between people.
    struct CallLine {
        bool outgoing;
        bool video;
        QString label;
        bool operator==(const CallLine&) const = default;
    };
    using Reactions = std::map<QString, QStringList>;

    QString messageId;
    std::optional<QString> requestId;
    QString conversationId;
    qint64 sequenceId = 0;
    std::optional<QString> createdAt;
    std::optional<QString> deletedAt;
    std::optional<QString> parentId;
    Author author;
    Content content;
    std::optional<std::vector<Mention>> mentions;
    std::optional<bool> pinned;
    std::optional<QString> wakeSuppressionReason;
    /// The ids of the people who reacted, by emoji.
    std::optional<Reactions> reactions;
    Boxed<Metadata> metadata;

    // Defined in the .cpp file, because compiling it wherever messages are compared would slow down the
    // build.
    bool operator==(const ChatMessage&) const;

    /// Whether the message is neither deleted nor written by a tool.
    bool visible() const;
    bool recalled() const { return content.contentType == u"recalled"; }
    bool isOwn(const QString& account) const;
    bool isVyn() const;
    bool isDecision() const;
    bool offersCredits() const;
    bool approvalNotice() const;
    /// Whether the message has content that the program can show.
    bool supported() const;
    /// The message in one line, for example for quotes.
    QString preview() const;
    std::optional<CallLine> callLine(const QString& account) const;

    std::optional<QDateTime> date() const;
    /// The request id that the message was sent with.
    std::optional<QString> sendID() const;
    bool hasReaction(const QString& emoji, const QString& account) const;

    /// Whether the message is recent enough for its sender to recall it.
    bool withinRecallTime(const QDateTime& now) const;
    /// `people` are the ids of the chat's human members.
    bool canRecall(const Chat& chat, const QString& account, const QSet<QString>& people,
                   const QDateTime& now) const;
};
BOOST_DESCRIBE_STRUCT(ChatMessage::Author::Assistant, (), (id, displayName))
BOOST_DESCRIBE_STRUCT(ChatMessage::Author, (), (user, role, assistant))
BOOST_DESCRIBE_STRUCT(ChatMessage::Mention, (), (userId))
BOOST_DESCRIBE_STRUCT(ChatMessage, (),
                      (messageId, requestId, conversationId, sequenceId, createdAt, deletedAt, parentId,
                       author, content, mentions, pinned, wakeSuppressionReason, reactions, metadata))

/// Also sets the date of the message's parts.
template <>
struct JsonCodec<ChatMessage> {
    static ChatMessage read(const JsonValue& value, Keys keys);
    static QJsonValue write(const ChatMessage& message, Keys keys);
};
