#include "MessageContent.h"

#include "ChatDecision.h"
#include "MessageLink.h"
#include "SharedPart.h"
#include "Tickle.h"
#include "Translated.h"

#include <algorithm>

namespace {

/// Returns nothing if the value is missing or invalid.
template <class T>
std::optional<T> readable(const JsonValue& value, Keys keys) {
    try {
        return fromJson<T>(value, keys);
    } catch (const JsonFailure&) {
        return std::nullopt;
    }
}

/// Adds the fields of `record` to the content's own object, as the service does for some kinds.
template <class T>
void setBeside(JsonWriter& writer, const T& record) {
    const auto fields = writeRecord(record, writer.keys);
    for (auto field = fields.begin(); field != fields.end(); ++field)
        writer.object.insert(field.key(), field.value());
}

/// Returns whether `MessageContent` has fields for this kind. If not, `other` contains its JSON.
bool isKnown(const QString& contentType) {
    static const QSet<QString> kinds{"",           "text",
                                     "image",      "video",
                                     "voice",      "audio",
                                     "file",       "chat_history",
                                     "recalled",   "activity",
                                     "tickle",     "voice_transcript",
                                     "agent_ask",  "agent_ask_answer",
                                     "unavailable"};
    return kinds.contains(contentType);
}

std::optional<ChatDecision> readDecision(const JsonReader& reader, const QString& contentType) {
    if (contentType == u"agent_ask") {
        auto decision = readable<ChatDecision>(reader.object, reader.keys);
        return decision && decision->approval() ? decision : std::nullopt;
    }
    if (contentType == u"text") {
        auto decision = reader.readable<ChatDecision>("ownerQuestion");
        return decision && decision->version == 1 && !decision->kind ? decision : std::nullopt;
    }
    return std::nullopt;
}

/// Drops attachments and cards beyond a number that real messages never have. Each needs its own view, and
/// thousands of them would take gigabytes.
void readParts(const JsonReader& reader, MessageContent& content) {
    constexpr int maxAttachments = 100, maxCards = 20;
    const auto elements = reader.value("parts");
    if (!elements.isArray())
        return;
    std::vector<SharedPart> shared;
    int attachments = 0, cards = 0;
    content.parts.reserve(elements.size());
    for (const auto element : elements) {
        auto part = readable<MessagePart>(element, reader.keys);
        if (!part)
            continue;
        if (part->type == u"map" || part->type == u"mini_app") {
            if (++cards > maxCards)
                continue;
            auto card = readable<SharedCard>(element, reader.keys);
            if (!card || card->destinations().empty())
                continue;
            if (shared.empty())
                for (const auto& earlier : content.parts)
                    shared.emplace_back(earlier);
            shared.emplace_back(std::move(*card));
        } else if (part->type == u"text" || ++attachments <= maxAttachments) {
            if (!shared.empty())
                shared.emplace_back(*part);
            content.parts.push_back(std::move(*part));
        }
    }
    if (!shared.empty())
        content.sharedParts = shared;
}

QJsonArray writeParts(const MessageContent& content, Keys keys) {
    if (!content.sharedParts)
        return toJson(content.parts, keys).toArray();
    QJsonArray elements;
    auto part = content.parts.begin();
    for (const auto& shared : *content.sharedParts) {
        if (const auto* card = shared.card())
            elements.append(toJson(*card, keys));
        else if (part != content.parts.end())
            elements.append(toJson(*part++, keys));
    }
    return elements;
}

/// "member_joined" becomes "Member Joined".
QString titled(QString event) {
    event = event.replace('_', ' ').toLower();
    for (qsizetype at = 0; at < event.size(); ++at)
        if (at == 0 || event[at - 1] == ' ')
            event[at] = event[at].toUpper();
    return event;
}

QString activityLine(const MessageContent& content) {
    if (content.eventType == u"agent_unavailable") {
        for (const auto& text : {content.text, content.activityText})
            if (text && !text->trimmed().isEmpty())
                return text->trimmed();
        return translated("This Vyn couldn’t receive the message.");
    }
    if (content.activityText)
        return *content.activityText;
    if (content.text)
        return *content.text;
    return content.eventType ? titled(*content.eventType) : translated("Chat activity");
}

} // namespace

bool MessageContent::operator==(const MessageContent&) const = default;

MessageContent JsonCodec<MessageContent>::read(const JsonValue& value, Keys keys) {
    const JsonReader reader(value, keys);
    MessageContent content;
    content.contentType = reader.readable<QString>("contentType");
    content.text = reader.readable<QString>("text");
    content.linkPreview = reader.readable<MessageLink>("linkPreview");
    const auto kind = content.contentType.value_or(QString());
    if (kind == u"tickle") {
        content.tickle = readable<Tickle>(value, keys);
    } else if (kind == u"voice_transcript") {
        content.sessionId = reader.readable<QString>("sessionId");
        content.fragment = reader.readable<MessageContent::Speech>("fragment");
    } else if (kind == u"activity") {
        content.data = reader.readable<MessageContent::Activity>("data");
    } else if (kind == u"agent_ask_answer") {
        content.askMessageId = reader.readable<QString>("askMessageId");
        content.optionId = reader.readable<QString>("optionId");
        content.outcome = reader.readable<QString>("outcome");
    }
    content.decision = readDecision(reader, kind);
    content.activityText = reader.readable<QString>("activityText");
    content.eventType = reader.readable<QString>("eventType");
    readParts(reader, content);
    if (!isKnown(kind))
        content.other = (keys == Keys::snakeCase ? value : reader.value("other")).copy().toObject();
    return content;
}

QJsonValue JsonCodec<MessageContent>::write(const MessageContent& content, Keys keys) {
    if (!content.other.isEmpty() && keys == Keys::snakeCase)
        return content.other;
    JsonWriter writer(keys);
    if (!content.other.isEmpty())
        writer.object.insert("other", content.other);
    if (content.decision && content.decision->approval())
        setBeside(writer, *content.decision);
    else
        writer.set("ownerQuestion", content.decision);
    if (content.tickle)
        setBeside(writer, *content.tickle);
    writer.set("contentType", content.contentType);
    writer.set("data", content.data);
    writer.set("sessionId", content.sessionId);
    writer.set("fragment", content.fragment);
    writer.set("askMessageId", content.askMessageId);
    writer.set("optionId", content.optionId);
    writer.set("outcome", content.outcome);
    writer.set("text", content.text);
    writer.set("linkPreview", content.linkPreview);
    writer.set("parts", writeParts(content, keys));
    writer.set("eventType", content.eventType);
    writer.set("activityText", content.activityText);
    return writer.object;
}

std::vector<MessagePart> MessageContent::attachments() const {
    std::vector<MessagePart> result;
    if (contentType != u"recalled")
        std::ranges::copy_if(parts, std::back_inserter(result), &MessagePart::isAttachment);
    return result;
}

std::optional<QString> MessageContent::receipt() const {
    if (outcome == u"cancelled")
        return translated("Cancelled");
    if (outcome == u"expired")
        return translated("Expired");
    if (outcome == u"answered" && (optionId == u"approve" || optionId == u"approve_always"))
        return translated("Allowed");
    if (outcome == u"answered" && optionId == u"decline")
        return translated("Declined");
    return std::nullopt;
}

QString MessageContent::displayText() const {
    if (contentType == u"recalled")
        return translated("Message recalled");
    if (contentType == u"agent_ask_answer")
        return receipt().value_or(QString());
    if (contentType == u"activity")
        return activityLine(*this);

    QStringList texts;
    for (const auto& part : parts)
        if (part.type == u"text" && part.text)
            texts += *part.text;
    if (!texts.isEmpty())
        return texts.join('\n');
    if (text)
        return *text;
    return decision ? decision->heading() : QString();
}
