#include "LinkCard.h"
#include "MessageFeature.h"

namespace {

/// Shows the card of a link below the text, or instead of it if the text consists only of the link.
MessageFeature::Parts linkParts(const ShownMessage& shown) {
    const auto link = ChatLink::of(*shown.message, shown.message->isOwn(shown.conversation.accountID()));
    if (!link)
        return {};
    return link->standalone ? MessageFeature::Parts{.styledText = linkElement(*link)}
                            : MessageFeature::Parts{.below = {linkElement(*link)}};
}

} // namespace

extern const MessageFeature linkFeature{.parts = linkParts};
