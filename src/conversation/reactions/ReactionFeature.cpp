#include "MessageFeature.h"
#include "MessageReaction.h"
#include "Translated.h"

namespace {

MenuEntry emojiRow(const ShownMessage& shown, const QStringList& emoji) {
    MenuEntry row{.kind = MenuEntry::Kind::reactions};
    for (const auto& one : emoji)
        row.emoji.append(QVariantMap{
            {"emoji", one}, {"own", shown.message->hasReaction(one, shown.conversation.accountID())}});
    return row;
}

std::vector<MenuEntry> reactionEntries(const ShownMessage& shown) {
    if (!shown.answerable())
        return {};
    std::vector entries{emojiRow(shown, {"👍", "❤️", "😂", "😮", "😢", "🙏"}),
                        emojiRow(shown, {"🎉", "👀", "🔥", "😎", "🩷", ""}),
                        MenuEntry{.kind = MenuEntry::Kind::line}};
    if (!MessageReaction::groups(shown.message->reactions).empty())
        entries.push_back(
            {.title = translated("Reaction Details…"), .icon = "vyn-symbol-people", .page = "ReactionsPage"});
    return entries;
}

} // namespace

extern const MessageFeature reactionFeature{.entries = reactionEntries};
