#include "ProfileSubject.h"

#include "ChatDetails.h"

#include <algorithm>

namespace {

QString statusOf(const std::optional<Person>& person) {
    return person && person->relationship ? person->relationship->status : QString();
}

} // namespace

QString ProfileSubject::name() const {
    if (known)
        return known->name();
    return chat.conversationId.isEmpty() ? QString() : chat.name();
}

bool ProfileSubject::blocked() const {
    return isBlocked || statusOf(known) == u"blocked";
}

std::optional<Person> ProfileSubject::person(const QString& account, const ChatDetails* details) const {
    if (known)
        return known;
    if (!chat.visible() || chat.type != u"direct")
        return std::nullopt;
    if (!details) {
        const auto peer = chat.directPeerID(account);
        if (!peer || peer->isEmpty())
            return std::nullopt;
        return Person{.id = *peer,
                      .displayName = chat.name(),
                      .avatarUrl = chat.avatarUrl,
                      .kind = chat.assistantId ? std::optional<QString>("agent") : chat.peerKind};
    }
    if (details->id != chat.conversationId || details->type != u"direct" || !details->member(account))
        return std::nullopt;
    std::vector<ChatDetails::Member> others;
    std::ranges::copy_if(details->members.value_or(std::vector<ChatDetails::Member>()),
                         std::back_inserter(others),
                         [&](const ChatDetails::Member& member) { return member.userId != account; });
    const bool isOne = others.size() == 1 && others[0].user && others[0].user->id == others[0].userId;
    return isOne ? others[0].user : std::nullopt;
}

bool ProfileSubject::allowsMessage(const QString& account, const std::optional<Person>& profile) const {
    const auto status = statusOf(profile);
    if (blocked() || status == u"blocked" || status == u"not_available")
        return false;
    if (!known)
        return chat.visible();
    return profile && !profile->id.isEmpty() && profile->id != account;
}

#include "moc_ProfileSubject.cpp"
