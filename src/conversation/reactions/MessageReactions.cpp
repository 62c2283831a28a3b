#include "MessageReactions.h"

#include "ChatHistory.h"
#include "ReactionChips.h"

MessageReactions::MessageReactions() {
    chips.setBinding([this]() -> QVariantList {
        // The history is no binding's to follow row by row: its rows change as a whole.
        const bool isThere = room.value() && !room->history.rows().empty();
        const auto message = isThere ? room->history.original(messageId) : std::nullopt;
        return message ? reactionChips(*message, *room.value(), ReactionView::details) : QVariantList();
    });
}

#include "moc_MessageReactions.cpp"
