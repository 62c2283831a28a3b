#include "ForwardedHistory.h"
#include "HistoryPreview.h"
#include "MessageFeature.h"
#include "MessageRules.h"
#include "Translated.h"

namespace {

std::vector<MenuEntry> forwardEntries(const ShownMessage& shown) {
    if (!shown.answerable() || !canForward(*shown.message))
        return {};
    return {{.title = translated("Forward…"),
             .icon = "vyn-symbol-forward",
             .page = "ForwardSheet",
             .values = {{"messages", QStringList(shown.message->messageId)}}}};
}

MessageFeature::Parts historyParts(const ShownMessage& shown) {
    const auto& message = *shown.message;
    const bool isHistory = message.visible() && message.content.contentType == u"chat_history" &&
                           message.metadata && message.metadata->chatHistory;
    return {.replacement = isHistory ? historyElement(*message.metadata->chatHistory) : QVariantMap()};
}

} // namespace

extern const MessageFeature forwardFeature{.entries = forwardEntries};
extern const MessageFeature historyFeature{.parts = historyParts};
