#include "ChatDetails.h"

#include <algorithm>

// The permissions in a chat, as far as they are known here. The service has the last word.

const ChatDetails::Member* ChatDetails::member(const QString& user) const {
    if (!members)
        return nullptr;
    const auto found = std::ranges::find(*members, user, &Member::userId);
    return found == members->end() ? nullptr : &*found;
}

bool ChatDetails::managesGroup(const QString& user) const {
    const auto* const own = member(user);
    return own && ((metadata && metadata->ownerId == user) || own->role == u"admin" || own->role == u"owner");
}

bool ChatDetails::maySend(const QString& user) const {
    return member(user) && (!metadata || metadata->onlyAdminsCanSend != true || managesGroup(user));
}

bool ChatDetails::mayAdd(const QString& user) const {
    return managesGroup(user) || (member(user) && metadata && metadata->onlyAdminsCanAdd == false &&
                                  metadata->joinPolicy == u"open_qr");
}
