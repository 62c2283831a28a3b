#include "MessageReactions.h"

#include "ChatHistory.h"
#include "Membership.h"
#include "MessageReaction.h"

#include <QLocale>

MessageReactions::MessageReactions() {
    present.onChange(this, [this] { rows.set(present); });
    present.setBinding([this] { return read(); });
}

std::vector<MessageReactions::Row> MessageReactions::read() const {
    std::vector<Row> found;
    // Reading `rows()` makes the binding follow the whole history, because single messages can't be observed.
    const bool isThere = conversation.value() && !conversation->history.rows().empty();
    const auto message = isThere ? conversation->history.original(messageId) : std::nullopt;
    if (!message)
        return found;
    for (const auto& reaction : MessageReaction::groups((*message)->reactions)) {
        QStringList names;
        for (const auto& user : reaction.users)
            names += conversation->membership.nameOf(user);
        found.push_back({.emoji = reaction.emoji,
                         .names = QLocale().createSeparatedList(names),
                         .own = reaction.users.contains(conversation->accountID())});
    }
    return found;
}

#include "moc_MessageReactions.cpp"
