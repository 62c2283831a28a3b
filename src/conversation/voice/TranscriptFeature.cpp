#include "CallSessions.h"
#include "MessageFeature.h"
#include "Translated.h"

namespace {

MessageFeature::Line transcriptLine(const ShownMessage& shown) {
    const auto session = spokenSession(*shown.message);
    if (!session)
        return {};
    return {.text = translated("Open call transcript"),
            .view = {{"kind", "transcript"}, {"session", *session}}};
}

} // namespace

extern const MessageFeature transcriptFeature{.line = transcriptLine};
