#include "Reactions.h"

#include "ChatHistory.h"
#include "MessageActions.h"

void Reactions::toggle(Conversation* conversation, const QString& message, const QString& emoji) const {
    if (const auto known = conversation->history.original(message))
        conversation->get<MessageActions>().react(emoji, *known);
}

#include "moc_Reactions.cpp"
