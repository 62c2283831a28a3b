#include "SenderProfile.h"

#include "ChatMessage.h"

std::optional<Person> senderProfile(const ChatMessage& message) {
    const auto& [user, role, assistant] = message.author;
    if (role != u"user" && role != u"assistant")
        return std::nullopt;
    const bool isAgent = role == u"assistant" || assistant || user.kind == u"agent";
    if (!isAgent)
        return user.id.isEmpty() ? std::nullopt : std::optional(user);
    if (user.userType == 1)
        return user;

    const auto known = user.kind == u"agent" ? user.displayName : std::nullopt;
    const auto name = assistant && assistant->displayName ? assistant->displayName : known;
    if (!name || name->isEmpty())
        return std::nullopt;
    return Person{.displayName = name, .kind = "agent", .creatorDisplayName = user.creatorDisplayName};
}
