#include "MessageReaction.h"

#include "Emoji.h"
#include "ServiceText.h"

std::vector<MessageReaction> MessageReaction::groups(const std::optional<ChatMessage::Reactions>& reactions) {
    std::vector<MessageReaction> groups;
    for (const auto& [emoji, ids] : reactions.value_or(ChatMessage::Reactions())) {
        auto users = ids;
        users.removeAll(QString());
        users.removeDuplicates();
        // Anything else could be read as words of whoever is named beside it.
        if (isEmoji(emoji) && !users.isEmpty())
            groups.push_back({emoji, users});
    }
    std::ranges::sort(groups, textBefore, &MessageReaction::emoji);
    return groups;
}
