#include "AskReplyLinks.h"

#include "ArtifactLink.h"
#include "Chat.h"
#include "KeyValueStore.h"

#include <algorithm>
#include <limits>

namespace {

/// The service may change the case of letters in a request id.
bool isSameRequest(const std::optional<QString>& id, const AskReplyOrigin& origin) {
    return id && id->compare(origin.request, Qt::CaseInsensitive) == 0;
}

bool isQuestion(const ChatMessage& message, const AskReplyOrigin& origin) {
    return message.messageId == origin.prompt || isSameRequest(message.sendID(), origin);
}

bool canAnswer(const ChatMessage& message, const Chat& chat) {
    return message.conversationId == chat.conversationId && message.isVyn() && message.visible() &&
           !message.recalled() && !message.isDecision() && !message.content.eventType &&
           !(message.metadata && message.metadata->billingBlock) && !bubbleText(message).trimmed().isEmpty();
}

bool answers(const ChatMessage& message, const AskReplyOrigin& origin) {
    const auto& assistant = message.author.assistant;
    if (message.author.user.id != origin.agent && !(assistant && assistant->id == origin.setup))
        return false;
    const auto& metadata = message.metadata;
    if (metadata && isSameRequest(metadata->runRequestId, origin))
        return true;
    if (!origin.prompt)
        return false;
    return message.parentId == origin.prompt ||
           (metadata && (metadata->wakeSourceMessageId == origin.prompt ||
                         metadata->companionSourceMessageId == origin.prompt ||
                         metadata->settledSourceMessageIds == QStringList(*origin.prompt)));
}

} // namespace

AskReplyLinks::AskReplyLinks(QString account)
    : account(std::move(account)) {
    using Origins = std::vector<AskReplyOrigin>;
    auto stored = KeyValueStore::standard().value<Origins>(key(this->account)).value_or(Origins());
    std::erase_if(stored, [this](const auto& origin) { return origin.account != this->account; });
    pending = std::move(stored);
}

void AskReplyLinks::remember(const AskReplyOrigin& origin) {
    auto origins = pending.value();
    if (origin.account != account || origin.chat == origin.vynChat ||
        std::ranges::count(origins, origin.request, &AskReplyOrigin::request) > 0)
        return;
    origins.push_back(origin);
    set(std::move(origins));
}

void AskReplyLinks::forget(const QString& request) {
    eraseIf([&](const auto& origin) { return origin.request == request; });
}

void AskReplyLinks::clear(const QString& chat) {
    eraseIf([&](const auto& origin) { return origin.chat == chat || origin.vynChat == chat; });
}

void AskReplyLinks::removePrompt(const QString& message, const QString& chat) {
    eraseIf([&](const auto& origin) { return origin.vynChat == chat && origin.prompt == message; });
}

void AskReplyLinks::observe(const std::vector<SharedMessage>& messages, const QString& chat) {
    if (!concerns(chat))
        return;
    auto origins = pending.value();
    for (const auto& message : messages) {
        if (message->conversationId != chat || !message->isOwn(account))
            continue;
        if (message->recalled()) {
            std::erase_if(origins, [&](const auto& origin) {
                return origin.vynChat == chat && origin.prompt == message->messageId;
            });
            continue;
        }
        const auto asked = std::ranges::find_if(origins, [&](const auto& origin) {
            return origin.vynChat == chat && isSameRequest(message->sendID(), origin);
        });
        if (asked == origins.end())
            continue;
        if (!message->visible()) {
            origins.erase(asked);
        } else if (!asked->prompt) {
            asked->prompt = message->messageId;
            asked->sequence = message->sequenceId;
        }
    }
    set(std::move(origins));
}

void AskReplyLinks::reconcile(const HistoryPage& page, const QString& chat, bool older) {
    if (!concerns(chat))
        return;
    constexpr auto last = std::numeric_limits<qint64>::max();
    // The range of sequence numbers that the page covers.
    qint64 from = page.hasMore ? last : 1;
    qint64 through = older ? 0 : last;
    std::vector<SharedMessage> messages;
    for (const auto& message : page.messages) {
        if (message->conversationId != chat)
            continue;
        messages.push_back(message);
        from = std::min(from, message->sequenceId);
        through = std::max(through, message->sequenceId);
    }
    const auto cleared = page.historyClearedSeq.value_or(0);
    eraseIf([&](const AskReplyOrigin& origin) {
        if (origin.vynChat != chat)
            return false;
        const auto question =
            std::ranges::find_if(messages, [&](const auto& message) { return isQuestion(*message, origin); });
        if (question != messages.end())
            return !(*question)->visible() || (*question)->recalled();
        return origin.sequence &&
               (*origin.sequence <= cleared || (*origin.sequence >= from && *origin.sequence <= through));
    });
}

std::vector<AskReply> AskReplyLinks::replies(const Chat& chat,
                                             const std::vector<SharedMessage>& messages) const {
    if (chat.type != u"direct" || !chat.assistantId)
        return {};
    auto open = pending.value();
    std::erase_if(open, [&](const auto& origin) {
        return origin.vynChat != chat.conversationId || origin.setup != chat.assistantId;
    });

    std::vector<AskReply> replies;
    for (auto message = messages.rbegin(); message != messages.rend() && replies.size() < open.size();
         ++message) {
        if (!canAnswer(**message, chat))
            continue;
        const auto isAnswered = [&](const auto& origin) { return answers(**message, origin); };
        // An answer to several questions can't be assigned to one of them.
        if (std::ranges::count_if(open, isAnswered) != 1)
            continue;
        const auto& origin = *std::ranges::find_if(open, isAnswered);
        if (std::ranges::count(replies, origin, &AskReply::origin) == 0)
            replies.push_back({origin, (*message)->messageId, bubbleText(**message)});
    }
    return replies;
}

bool AskReplyLinks::concerns(const QString& chat) const {
    return std::ranges::count(pending.value(), chat, &AskReplyOrigin::vynChat) > 0;
}

void AskReplyLinks::eraseIf(const std::function<bool(const AskReplyOrigin&)>& isOver) {
    auto origins = pending.value();
    std::erase_if(origins, isOver);
    set(std::move(origins));
}

void AskReplyLinks::set(std::vector<AskReplyOrigin> origins) {
    if (origins == pending.value())
        return;
    pending = std::move(origins);
    if (pending.value().empty())
        KeyValueStore::standard().remove(key(account));
    else
        KeyValueStore::standard().setValue(key(account), pending.value());
}
