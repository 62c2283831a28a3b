#include "MessageFeature.h"
#include "MessageRules.h"
#include "SavedMessages.h"
#include "Translated.h"

namespace {

std::vector<MenuEntry> saveEntries(const ShownMessage& shown) {
    if (!canSaveLocally(*shown.message))
        return {};
    auto& saves = shown.room.session.get<SavedMessages>();
    const bool isSaved = saves.contains(*shown.message);
    return {{.title = isSaved ? translated("Saved") : translated("Save"),
             .icon = isSaved ? "vyn-symbol-star-filled" : "vyn-symbol-star",
             .enabled = !isSaved && !saves.busy && !saves.unavailable,
             .work = [&saves, &room = shown.room, message = shown.message] {
                 saves.save({message}, room.shared_from_this());
             }}};
}

} // namespace

extern const MessageFeature saveFeature{.entries = saveEntries};
