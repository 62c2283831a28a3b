#include "MessageFeature.h"
#include "MessageRules.h"
#include "Translated.h"

namespace {

std::vector<MenuEntry> selectEntries(const ShownMessage& shown) {
    if (!selectable(*shown.message))
        return {};
    return {{.title = translated("Select…"), .icon = "vyn-symbol-checklist", .page = "SelectPage"}};
}

} // namespace

extern const MessageFeature selectFeature{.entries = selectEntries};
