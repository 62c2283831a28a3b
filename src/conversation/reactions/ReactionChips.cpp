#include "ReactionChips.h"

#include "Membership.h"
#include "MessageReaction.h"

QVariantList reactionChips(const ChatMessage& message, const Conversation& room) {
    QVariantList chips;
    for (const auto& reaction : MessageReaction::groups(message.reactions)) {
        QStringList names;
        for (const auto& user : reaction.users)
            names += room.membership.nameOf(user);
        chips.append(QVariantMap{{"kind", "chip"},
                                 {"emoji", reaction.emoji},
                                 {"count", reaction.users.size()},
                                 {"own", reaction.users.contains(room.accountID())},
                                 {"names", names.join(QStringLiteral(", "))}});
    }
    return chips;
}
