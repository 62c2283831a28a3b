#pragma once

#include "Boxed.h"
#include "Json.h"
#include "MessagePart.h"

struct ChatDecision;
struct MessageLink;
struct SharedPart;
struct Tickle;

/// What a message says: its kind, its text, its parts, and what particular kinds carry besides. The records
/// of those are only named here: half of the program knows messages, and few of it each kind.
struct MessageContent {
    /// A fragment of a voice transcript.
    struct Speech {
        QString speaker;
        QString delta;
        qint64 startMs;
        bool operator==(const Speech&) const = default;
    };
    /// The details of an activity line.
    struct Activity {
        std::optional<QString> userId;
        std::optional<QString> field;
        std::optional<QString> newName;
        std::optional<QString> newRole;
        std::optional<QString> newPolicy;
        std::optional<QString> displayName;
        std::optional<QString> callType;
        std::optional<QString> outcome;
        std::optional<qint64> durationSeconds;
        std::optional<QString> sessionId;
        std::optional<QString> attention;
        bool operator==(const Activity&) const = default;
    };

    std::optional<QString> contentType;
    std::optional<QString> text;
    /// Without the shared cards.
    std::vector<MessagePart> parts;
    std::optional<QString> eventType;
    std::optional<QString> activityText;
    Boxed<ChatDecision> decision;
    Boxed<Tickle> tickle;
    Boxed<MessageLink> linkPreview;
    /// Every part and card in their order; none when there is no card.
    Boxed<std::vector<SharedPart>> sharedParts;
    std::optional<QString> sessionId;
    Boxed<Speech> fragment;
    Boxed<Activity> data;
    std::optional<QString> askMessageId;
    std::optional<QString> optionId;
    std::optional<QString> outcome;
    /// All that a message of another kind carries, as the service sends it: whoever shows that kind reads it.
    QJsonObject other;

    bool operator==(const MessageContent&) const;

    /// Stands for a content that could not be read.
    static MessageContent unavailable() { return {.contentType = u"unavailable"_qs}; }

    std::vector<MessagePart> attachments() const;
    /// How a question ended, for an answer.
    std::optional<QString> receipt() const;
    /// The text that stands for the content.
    QString displayText() const;
};
BOOST_DESCRIBE_STRUCT(MessageContent::Speech, (), (speaker, delta, startMs))
BOOST_DESCRIBE_STRUCT(MessageContent::Activity, (),
                      (userId, field, newName, newRole, newPolicy, displayName, callType, outcome,
                       durationSeconds, sessionId, attention))

/// What cannot be read is left out, and costs nothing else.
template <>
struct JsonCodec<MessageContent> {
    static MessageContent read(const JsonValue& value, Keys keys);
    static QJsonValue write(const MessageContent& content, Keys keys);
};
