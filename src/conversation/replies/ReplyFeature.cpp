#include "ChatDraft.h"
#include "Membership.h"
#include "MessageFeature.h"
#include "Translated.h"

namespace {

std::vector<MenuEntry> replyEntries(const ShownMessage& shown) {
    if (!shown.answerable())
        return {};
    auto& conversation = shown.conversation;
    return {
        {.title = translated("Quote"),
         .icon = "vyn-symbol-quote-circle",
         .enabled = !conversation.membership.postingRestriction(),
         .work = [&conversation, message = shown.message] { conversation.draft.chooseQuote(&*message); }},
        {.title = translated("View Replies"), .icon = "bubble.left.and.bubble.right", .page = "RepliesPage"}};
}

} // namespace

extern const MessageFeature replyFeature{.entries = replyEntries};
