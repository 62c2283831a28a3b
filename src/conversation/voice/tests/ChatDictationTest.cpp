#include "ChatDictation.h"

#include <gtest/gtest.h>

TEST(ChatDictation, OnlyChangesTheDraftInWhichItBegan) {
    const ChatMentionDraft typed{.text = "Hello world", .selection = {6, 0}};
    const auto with = [&](TextRange selection) {
        auto draft = typed;
        draft.selection = selection;
        return draft;
    };
    auto longer = typed;
    longer.text += '!';
    const struct {
        ChatMentionDraft original;
        ChatMentionDraft now;
        QString request;
        QString said;
        std::optional<QString> text;
        qsizetype caret;
    } cases[] = {
        {typed, typed, "1", " there\n", "Hello thereworld", 11},
        {typed, with({0, 0}), "1", "there", "Hello thereworld", 11}, // only the caret has moved
        {with({0, 5}), with({0, 5}), "1", "Good", "Good world", 4},
        {typed, longer, "1", "there", {}, 0},
        {typed, typed, "2", "there", {}, 0}, // sent in the meantime
        {typed, typed, "1", " \n", {}, 0},
    };
    for (const auto& [original, now, request, said, text, caret] : cases) {
        const auto changed = ChatDictation{"1", original}.inserting(said, now, request);
        EXPECT_EQ(changed ? std::optional(changed->text) : std::nullopt, text);
        if (changed)
            EXPECT_EQ(changed->selection, (TextRange{caret, 0}));
    }
}
