#include "MessageFeature.h"
#include "MessageRules.h"
#include "Translated.h"

namespace {

std::vector<MenuEntry> askEntries(const ShownMessage& shown) {
    if (!shown.answerable() || !canAskVyn(*shown.message))
        return {};
    return {{.title = translated("Ask Vyn…"),
             .icon = "sparkles",
             .page = "AskPage",
             .values = {{"messages", QStringList(shown.message->messageId)}}}};
}

} // namespace

extern const MessageFeature askFeature{.entries = askEntries};
