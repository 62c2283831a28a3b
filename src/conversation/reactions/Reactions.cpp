#include "Reactions.h"

#include "ChatHistory.h"
#include "MessageActions.h"

void Reactions::toggle(Conversation* room, const QString& message, const QString& emoji) const {
    if (const auto known = room->history.original(message))
        room->get<MessageActions>().react(emoji, *known);
}

#include "moc_Reactions.cpp"
