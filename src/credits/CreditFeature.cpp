#include "MessageFeature.h"

namespace {

MessageFeature::Parts creditParts(const ShownMessage& shown) {
    if (!shown.conversation.isDirect() || !shown.message->offersCredits())
        return {};
    return {.last = {QVariantMap{{"kind", "credits"}}}};
}

} // namespace

extern const MessageFeature creditFeature{.parts = creditParts};
