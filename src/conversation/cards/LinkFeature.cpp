#include "LinkCard.h"
#include "MessageFeature.h"

namespace {

/// The card of a link stands below the words, or in their place when they are nothing but the link.
MessageFeature::Parts linkParts(const ShownMessage& shown) {
    const auto link = ChatLink::of(*shown.message, shown.message->isOwn(shown.room.accountID()));
    if (!link)
        return {};
    return link->standalone ? MessageFeature::Parts{.words = linkElement(*link)}
                            : MessageFeature::Parts{.below = {linkElement(*link)}};
}

} // namespace

extern const MessageFeature linkFeature{.parts = linkParts};
