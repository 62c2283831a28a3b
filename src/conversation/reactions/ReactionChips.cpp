#include "ReactionChips.h"

#include "Membership.h"
#include "MessageReaction.h"

QVariantList reactionChips(const ChatMessage& message, const Conversation& conversation) {
    QVariantList chips;
    for (const auto& reaction : MessageReaction::groups(message.reactions)) {
        QStringList names;
        for (const auto& user : reaction.users)
            names += conversation.membership.nameOf(user);
        chips.append(QVariantMap{{"kind", "chip"},
                                 {"emoji", reaction.emoji},
                                 {"count", reaction.users.size()},
                                 {"own", reaction.users.contains(conversation.accountID())},
                                 {"names", names.join(QStringLiteral(", "))}});
    }
    return chips;
}
