#include "ChatDetails.h"

#include <algorithm>

bool ChatDetails::allowsEveryone(const QString& userID) const {
    if (metadata && metadata->membersCanMentionAll == true)
        return true;
    return members && std::ranges::any_of(*members, [&](const Member& member) {
               return member.userId == userID &&
                      (member.role == u"owner" || member.role == u"admin" || member.role == u"creator");
           });
}
