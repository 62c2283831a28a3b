#include "MessageFeature.h"
#include "MessagePins.h"
#include "Translated.h"

namespace {

std::vector<MenuEntry> pinEntries(const ShownMessage& shown) {
    auto& pins = shown.conversation.get<MessagePins>();
    if (!pins.canPin(*shown.message))
        return {};
    const bool isPinned = shown.message->pinned == true;
    return {{.title = isPinned ? translated("Unpin") : translated("Pin"),
             .icon = isPinned ? "pin.slash" : "pin",
             .enabled = pins.changing.value().isEmpty(),
             .work = [&pins, message = shown.message, isPinned] { pins.change(!isPinned, message); }}};
}

} // namespace

extern const MessageFeature pinFeature{.entries = pinEntries};
