#pragma once

#include "Boxed.h"
#include "Json.h"
#include "MessagePart.h"

struct ChatDecision;
struct MessageLink;
struct SharedPart;
struct Tickle;

/// The content of a message: its kind, text and parts, and data for some kinds. The types of that data are
/// only forward-declared, because most files that use messages don't need them.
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
    /// Without the shared cards, which are in `sharedParts`.
    std::vector<MessagePart> parts;
    std::optional<QString> eventType;
    std::optional<QString> activityText;
    Boxed<ChatDecision> decision;
    Boxed<Tickle> tickle;
    Boxed<MessageLink> linkPreview;
    /// All parts and cards in their order; absent if there are no cards.
    Boxed<std::vector<SharedPart>> sharedParts;
    std::optional<QString> sessionId;
    Boxed<Speech> fragment;
    Boxed<Activity> data;
    std::optional<QString> askMessageId;
    std::optional<QString> optionId;
    std::optional<QString> outcome;
    /// The JSON of kinds that have no fields here. The feature that shows the kind reads it.
    QJsonObject other;

    bool operator==(const MessageContent&) const;

    /// Returns a placeholder for content that can't be decoded.
    static MessageContent unavailable() { return {.contentType = u"unavailable"_qs}; }

    std::vector<MessagePart> attachments() const;
    /// For the answer to a request for approval: its outcome.
    std::optional<QString> receipt() const;
    /// The text to show for this content.
    QString displayText() const;
};
BOOST_DESCRIBE_STRUCT(MessageContent::Speech, (), (speaker, delta, startMs))
BOOST_DESCRIBE_STRUCT(MessageContent::Activity, (),
                      (userId, field, newName, newRole, newPolicy, displayName, callType, outcome,
                       durationSeconds, sessionId, attention))

/// Skips invalid fields instead of failing.
template <>
struct JsonCodec<MessageContent> {
    static MessageContent read(const JsonValue& value, Keys keys);
    static QJsonValue write(const MessageContent& content, Keys keys);
};
