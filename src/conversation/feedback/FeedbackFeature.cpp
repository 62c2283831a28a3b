#include "ChatFeedback.h"
#include "MessageFeature.h"
#include "Translated.h"

namespace {

std::vector<MenuEntry> feedbackEntries(const ShownMessage& shown) {
    if (!ChatFeedback::about(shown.conversation, &*shown.message))
        return {};
    return {{.title = translated("Feedback…"),
             .icon = "vyn-symbol-exclamation-message",
             .page = "ChatFeedbackSheet"}};
}

} // namespace

extern const MessageFeature feedbackFeature{.entries = feedbackEntries};
