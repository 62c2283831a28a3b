#include "MessageReaction.h"

#include "Emoji.h"
#include "ServiceText.h"

std::vector<MessageReaction> MessageReaction::groups(const std::optional<ChatMessage::Reactions>& reactions) {
    std::vector<MessageReaction> groups;
    for (const auto& [emoji, ids] : reactions.value_or(ChatMessage::Reactions())) {
        auto users = ids;
        users.removeAll(QString());
        users.removeDuplicates();
        // Skip reactions that aren't emoji: text beside a person's name would look like a message of theirs.
        if (isEmoji(emoji) && !users.isEmpty())
            groups.push_back({emoji, users});
    }
    // Each emoji gets its own view, and a single person could add thousands of them. Keep the most frequent.
    constexpr size_t maximum = 50;
    if (groups.size() > maximum) {
        std::ranges::stable_sort(groups, std::greater(),
                                 [](const MessageReaction& reaction) { return reaction.users.size(); });
        groups.erase(groups.begin() + maximum, groups.end());
    }
    std::ranges::sort(groups, textBefore, &MessageReaction::emoji);
    return groups;
}
