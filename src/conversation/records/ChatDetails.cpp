#include "ChatDetails.h"

#include "Chat.h"

#include <algorithm>

std::optional<QString> ChatDetails::assistant(const Chat& chat) const {
    return assistantId ? assistantId : chat.assistantId;
}

std::optional<Person> ChatDetails::otherPerson(const QString& account) const {
    if (type != u"direct" || !members)
        return std::nullopt;
    const auto isOther = [&](const Member& member) { return member.userId != account; };
    const auto other = std::ranges::find_if(*members, isOther);
    if (std::ranges::count_if(*members, isOther) != 1 || !other->user || other->user->id != other->userId ||
        other->user->kind != u"person")
        return std::nullopt;
    return other->user;
}

std::optional<Person> ChatDetails::vyn(const Chat& chat, const QString& account) const {
    const auto agent = assistant(chat);
    if (chat.type != u"direct" || chat.conversationId != id || type != u"direct" ||
        isAssistantOwnConversation != true || agent.value_or(QString()).isEmpty() || !members)
        return std::nullopt;
    const auto own = std::ranges::find_if(*members, [&](const Member& member) {
        return member.userId != account && member.user && member.user->kind == u"agent";
    });
    return own != members->end() && own->user->id == own->userId ? own->user : std::nullopt;
}

bool ChatDetails::allowsEveryone(const QString& userID) const {
    if (metadata && metadata->membersCanMentionAll == true)
        return true;
    return members && std::ranges::any_of(*members, [&](const Member& member) {
               return member.userId == userID &&
                      (member.role == u"owner" || member.role == u"admin" || member.role == u"creator");
           });
}
