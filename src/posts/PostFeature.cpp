#include "MessageFeature.h"
#include "PostQuote.h"

namespace {

MessageFeature::Parts postParts(const ShownMessage& shown) {
    const auto post = quotedPost(*shown.message);
    if (!post)
        return {};
    return {.below = {QVariantMap{{"kind", "post"}, {"post", post->toString(QUuid::WithoutBraces)}}}};
}

} // namespace

extern const MessageFeature postFeature{.parts = postParts};
