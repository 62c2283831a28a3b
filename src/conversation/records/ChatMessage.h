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
    /// The line that stands for an ended call between people.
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
    /// The ids of those who reacted, by emoji.
    std::optional<Reactions> reactions;
    Boxed<Metadata> metadata;

    // Written out once: it is long, and half of the program compares messages.
    bool operator==(const ChatMessage&) const;

    /// Neither deleted nor a step of a tool.
    bool visible() const;
    bool recalled() const { return content.contentType == u"recalled"; }
    bool isOwn(const QString& account) const;
    bool isVyn() const;
    bool isDecision() const;
    bool offersCredits() const;
    bool approvalNotice() const;
    /// Whether there is something to show.
    bool supported() const;
    /// One line that stands for the message.
    QString preview() const;
    std::optional<CallLine> callLine(const QString& account) const;

    std::optional<QDateTime> date() const;
    /// The request id of the send that made this message.
    std::optional<QString> sendID() const;
    bool hasReaction(const QString& emoji, const QString& account) const;

    /// The two minutes in which a sender may take a message back.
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
