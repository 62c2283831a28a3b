#include "MessageFeature.h"
#include "MessageRules.h"
#include "SavedMessages.h"
#include "Translated.h"

namespace {

std::vector<MenuEntry> saveEntries(const ShownMessage& shown) {
    if (!canSaveLocally(*shown.message))
        return {};
    auto& saves = shown.conversation.session.get<SavedMessages>();
    const bool isSaved = saves.contains(*shown.message);
    return {{.title = isSaved ? translated("Saved") : translated("Save"),
             .icon = isSaved ? "vyn-symbol-star-filled" : "vyn-symbol-star",
             .enabled = !isSaved && !saves.busy && !saves.unavailable,
             .work = [&saves, &conversation = shown.conversation, message = shown.message] {
                 saves.save({message}, conversation.shared_from_this());
             }}};
}

} // namespace

extern const MessageFeature saveFeature{.entries = saveEntries};
