#include "LocationShare.h"
#include "MessageFeature.h"

namespace {

MessageFeature::Parts locationParts(const ShownMessage& shown) {
    const auto& message = *shown.message;
    const auto share = locationShare(message);
    if (!share || !shown.conversation.isDirect() || message.conversationId != shown.conversation.id())
        return {};
    return {.replacement = {{"kind", "location"},
                            {"share", *share},
                            {"user", message.author.user.id},
                            {"name", message.author.user.name()}}};
}

} // namespace

extern const MessageFeature locationFeature{.parts = locationParts};
