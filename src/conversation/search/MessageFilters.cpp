#include "MessageFilters.h"

#include "ChatMessage.h"

bool MessageFilters::includes(const ChatMessage& message) const {
    if (sender && message.author.user.id != sender->id)
        return false;
    if (!start && !end)
        return true;
    const auto created = message.date();
    return created && (!start || *created >= *start) && (!end || *created < *end);
}
