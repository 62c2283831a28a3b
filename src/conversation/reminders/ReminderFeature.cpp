#include "MessageFeature.h"
#include "MessageRules.h"
#include "Translated.h"

namespace {

std::vector<MenuEntry> reminderEntries(const ShownMessage& shown) {
    if (!selectable(*shown.message))
        return {};
    return {{.title = translated("Remind Me…"), .icon = "vyn-symbol-clock", .page = "ReminderPicker"}};
}

} // namespace

extern const MessageFeature reminderFeature{.entries = reminderEntries};
