#include "ChatDraft.h"
#include "Membership.h"
#include "MessageFeature.h"
#include "Translated.h"

namespace {

std::vector<MenuEntry> replyEntries(const ShownMessage& shown) {
    if (!shown.answerable())
        return {};
    auto& room = shown.room;
    return {
        {.title = translated("Quote"),
         .icon = "vyn-symbol-quote-circle",
         .enabled = !room.membership.postingRestriction(),
         .work = [&room, message = shown.message] { room.draft.chooseQuote(&*message); }},
        {.title = translated("View Replies"), .icon = "bubble.left.and.bubble.right", .page = "RepliesPage"}};
}

} // namespace

extern const MessageFeature replyFeature{.entries = replyEntries};
