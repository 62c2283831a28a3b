#include "ChatMessage.h"

#include "ArtifactLink.h"
#include "Chat.h"
#include "ChatDecision.h"
#include "Dates.h"
#include "LocationShare.h"
#include "ServiceText.h"
#include "SharedPart.h"
#include "ShownName.h"
#include "Tickle.h"
#include "Translated.h"

#include <algorithm>

namespace {

QString durationText(qint64 seconds) {
    const auto twoDigits = [](qint64 number) { return QStringLiteral("%1").arg(number, 2, 10, QChar('0')); };
    const auto rest = twoDigits(seconds / 60 % 60) + ':' + twoDigits(seconds % 60);
    return seconds < 3600 ? rest : twoDigits(seconds / 3600) + ':' + rest;
}

QString callLabel(const MessageContent& content, bool outgoing, bool video) {
    const auto outcome = content.data ? content.data->outcome : std::nullopt;
    const auto duration = content.data ? content.data->durationSeconds : std::nullopt;
    if (outcome == u"missed" && outgoing)
        return translated("No answer");
    if (outcome == u"missed")
        return video ? translated("Missed video call") : translated("Missed voice call");
    if (outcome == u"declined")
        return outgoing ? translated("Call declined") : translated("You declined");
    if (outcome == u"answered" && duration >= 0)
        return translated("Call duration %1").arg(durationText(*duration));
    if (content.activityText)
        return *content.activityText;
    if (content.text)
        return *content.text;
    return video ? translated("Video call") : translated("Voice call");
}

} // namespace

ChatMessage JsonCodec<ChatMessage>::read(const JsonValue& value, Keys keys) {
    auto message = readRecord<ChatMessage>(value, keys);
    for (auto& part : message.content.parts)
        part.sentAt = message.createdAt;
    return message;
}

QJsonValue JsonCodec<ChatMessage>::write(const ChatMessage& message, Keys keys) {
    return writeRecord(message, keys);
}

bool ChatMessage::operator==(const ChatMessage&) const = default;

QString ChatMessage::Author::name() const {
    return role == u"assistant" && assistant && assistant->displayName ? shownName(*assistant->displayName)
                                                                       : user.name();
}

bool ChatMessage::visible() const {
    return !deletedAt && author.role != u"tool";
}

bool ChatMessage::isOwn(const QString& account) const {
    return author.role == u"user" && author.user.id == account &&
           !(metadata && metadata->isRoutineTrigger == true);
}

bool ChatMessage::isVyn() const {
    return author.role == u"assistant" || author.user.kind == u"agent";
}

bool ChatMessage::isDecision() const {
    return content.decision || content.contentType == u"agent_ask";
}

bool ChatMessage::offersCredits() const {
    if (!visible() || recalled() || author.role != u"system" || !metadata)
        return false;
    const auto& failure = metadata->failureNotice;
    const auto& fallback = metadata->creditFallbackNotice;
    return (failure && failure->leadsTo(u"wallet")) ||
           (fallback && (fallback->leadsTo(u"plans") || fallback->leadsTo(u"credit_packs")));
}

bool ChatMessage::approvalNotice() const {
    return author.role == u"system" && metadata && metadata->source == u"approval_notice" &&
           content.contentType == u"agent_ask_answer";
}

bool ChatMessage::supported() const {
    return !recalled() &&
           (locationShare(*this) || !content.displayText().isEmpty() || !content.attachments().empty() ||
            !artifacts(*this).empty() || !cards(content.sharedParts).empty());
}

QString ChatMessage::preview() const {
    if (locationShare(*this))
        return translated("Live Location");
    if (content.decision)
        return content.decision->heading();

    const auto shared = cards(content.sharedParts);
    if (const auto text = caption(shared, bubbleText(*this)); !text.isEmpty())
        return text;
    if (const auto links = artifacts(*this); !links.empty())
        return links.front().title;
    if (const auto title = shared.empty() ? std::nullopt : shared.front().title())
        return *title;

    const auto attachments = content.attachments();
    if (attachments.empty())
        return translated("Message unavailable");
    return attachments.front().expired() ? translated("Media expired") : attachments.front().label();
}

std::optional<ChatMessage::CallLine> ChatMessage::callLine(const QString& account) const {
    if (content.contentType != u"activity" || content.eventType != u"people_call_ended")
        return std::nullopt;
    const bool outgoing = author.user.id == account;
    const bool video = content.data && content.data->callType == u"video";
    return CallLine{outgoing, video, callLabel(content, outgoing, video)};
}

std::optional<QDateTime> ChatMessage::date() const {
    return createdAt ? dateFromIso(*createdAt) : std::nullopt;
}

std::optional<QString> ChatMessage::sendID() const {
    return requestId || !metadata ? requestId : metadata->requestId;
}

bool ChatMessage::hasReaction(const QString& emoji, const QString& account) const {
    return reactions && std::ranges::any_of(*reactions, [&](const auto& reaction) {
               return sameText(reaction.first, emoji) &&
                      std::ranges::any_of(reaction.second,
                                          [&](const QString& id) { return sameText(id, account); });
           });
}

bool ChatMessage::withinRecallTime(const QDateTime& now) const {
    const auto sent = date();
    return sequenceId >= 1 && sent && *sent <= now && sent->msecsTo(now) <= 120'000;
}

bool ChatMessage::canRecall(const Chat& chat, const QString& account, const QSet<QString>& people,
                            const QDateTime& now) const {
    static const QSet<QString> sources = {"owner_question_answer", "automation", "vyn_endpoint"};
    static const QSet<QString> kinds = {"text", "image", "video", "voice", "file", "audio", "chat_history"};

    if (chat.conversationId != conversationId)
        return false;
    if (content.contentType == u"tickle")
        return canRecallTickle(*this, account, now);
    if (!isOwn(account) || !visible() || !supported() || !artifacts(*this).empty() ||
        !withinRecallTime(now) || content.decision)
        return false;
    if (metadata && metadata->source && sources.contains(*metadata->source))
        return false;
    if (!content.contentType || !kinds.contains(*content.contentType))
        return false;
    const auto isPerson = [&](const QString& id) { return people.contains(id); };
    if (mentions && !std::ranges::all_of(*mentions, isPerson, &Mention::userId))
        return false;

    if (chat.type == u"group")
        return true;
    return chat.type == u"direct" && !chat.assistantId &&
           (chat.peerKind == u"person" ||
            std::ranges::any_of(chat.memberIds.value_or(QStringList()),
                                [&](const QString& id) { return id != account && isPerson(id); }));
}
