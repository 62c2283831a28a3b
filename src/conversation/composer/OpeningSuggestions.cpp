#include "OpeningSuggestions.h"

#include "ChatDeliveryQueue.h"
#include "ChatHistory.h"
#include "Membership.h"
#include "Outbox.h"

#include <algorithm>

namespace {

constexpr int maxSuggestions = 3;

bool isOpening(const SharedMessage& message) {
    return message->metadata && message->metadata->source == u"signup_agent_opening";
}

} // namespace

QStringList OpeningSuggestions::texts() const {
    if (!conversation.isDirect() || !conversation.outbox.sends().empty() ||
        conversation.membership.postingRestriction())
        return {};
    const auto& messages = conversation.history.loaded().messages;
    const auto isOwn = [&](const SharedMessage& message) { return message->isOwn(conversation.accountID()); };
    if (std::ranges::any_of(messages, isOwn))
        return {};
    const auto opening = std::ranges::find_if(messages, isOpening);
    if (opening == messages.end())
        return {};
    const auto& message = **opening;
    if (!message.visible() || !message.isVyn() || message.recalled() || !message.metadata->suggestions)
        return {};
    QStringList texts;
    for (const auto& suggestion : *message.metadata->suggestions)
        if (const auto text = suggestion.trimmed();
            !text.isEmpty() && !texts.contains(text) && texts.size() < maxSuggestions)
            texts += text;
    return texts;
}

bool OpeningSuggestions::send(const QString& text) {
    if (!conversation.session.token() || !texts().contains(text))
        return false;
    conversation.outbox.add({{.draft = {.text = text}}});
    conversation.session.get<ChatDeliveryQueue>().deliver(conversation.shared_from_this());
    return true;
}
