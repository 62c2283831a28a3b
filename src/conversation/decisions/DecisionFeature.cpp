#include "DecisionTarget.h"
#include "MessageFeature.h"

#include <QVariant>

namespace {

MessageFeature::Parts decisionParts(const ShownMessage& shown) {
    if (!shown.message->content.decision)
        return {};
    const DecisionTarget target(shown.message, shown.room);
    return {.instead = {{"kind", "decision"}, {"target", QVariant::fromValue(target)}}};
}

} // namespace

extern const MessageFeature decisionFeature{.parts = decisionParts};
