#include "MessageFeature.h"
#include "Tickle.h"

namespace {

MessageFeature::Line lineOfTickle(const ShownMessage& shown) {
    const auto& message = *shown.message;
    if (message.content.contentType != u"tickle")
        return {};
    return {.text = tickleLine(message, shown.conversation.accountID())};
}

} // namespace

extern const MessageFeature tickleFeature{.line = lineOfTickle};
