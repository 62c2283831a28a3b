#include "CardElements.h"

#include "MessageFeature.h"
#include "PlaceCards.h"
#include "SharedPart.h"

QVariantList cardElements(const std::vector<SharedCard>& cards) {
    QVariantList elements;
    for (const auto& card : cards)
        if (const auto element = card.type == u"map" ? placeElement(card) : appElement(card);
            !element.isEmpty())
            elements.append(element);
    return elements;
}

namespace {

MessageFeature::Parts cardParts(const ShownMessage& shown) {
    const auto& message = *shown.message;
    if (!message.visible() || message.recalled() || message.content.decision)
        return {};
    return {.below = cardElements(cards(message.content.sharedParts))};
}

} // namespace

extern const MessageFeature cardFeature{.parts = cardParts};
