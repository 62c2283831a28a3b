#include "Membership.h"

#include "APIRequest.h"
#include "ChatHistory.h"
#include "ChatStore.h"
#include "GroupAvatars.h"
#include "LostReply.h"
#include "NetworkError.h"

#include <QScopeGuard>
#include <algorithm>

namespace {

ChatDetails::Member* ownMember(std::optional<ChatDetails>& details, const QString& account) {
    if (!details || !details->members)
        return nullptr;
    const auto own = std::ranges::find(*details->members, account, &ChatDetails::Member::userId);
    return own == details->members->end() ? nullptr : &*own;
}

} // namespace

Membership::Membership(Conversation& conversation)
    : ChatPart(conversation)
    , reloads([&conversation] {
        return conversation.session.get<ChatStore>().loadDetails(conversation.shared_from_this());
    }) {
    connect(&conversation, &Conversation::historyReset, this, [this](Conversation::Reset reason) {
        if (reason != Conversation::Reset::lost)
            return;
        ++detailsRevision;
        details = std::nullopt;
    });
}

Task<bool> Membership::loadDetails(bool afterChange) {
    const auto revision = ++detailsRevision;
    const auto stay = conversation.history.loaded().membership;
    // An event about the change may start another load that replaces this one.
    areOutdated = areOutdated || afterChange;
    try {
        const auto fetched = co_await fetch();
        checkCancelled();
        if (detailsRevision != revision)
            co_return false;
        if (fetched.id != conversation.id())
            throw NetworkError(NetworkError::Kind::invalidResponse);
        details = fetched;
        areOutdated = false;
        conversation.session.get<GroupAvatars>().update(conversation.chat, fetched);
        co_return true;
    } catch (const std::exception& error) {
        if (detailsRevision != revision)
            co_return false;
        // The user may have rejoined the chat since the request was refused.
        const bool isBack = stay && conversation.history.loaded().changedMembership(stay);
        if (NetworkError::is(error, NetworkError::Kind::unavailable) && !isBack)
            conversation.reset(Conversation::Reset::lost);
        else if (areOutdated || !isOutage(error))
            details = std::nullopt;
    }
    co_return false;
}

Task<ChatDetails> Membership::fetch() const {
    return conversation.session.read<ChatDetails>(
        APIRequest("/conversations/" + pathSegment(conversation.id()), HTTPMethod::get));
}

Task<bool> Membership::isMember() const {
    try {
        const auto now = co_await fetch();
        co_return now.member(conversation.accountID()) != nullptr;
    } catch (const NetworkError& refusal) {
        if (refusal.kind != NetworkError::Kind::unavailable)
            throw;
        co_return false;
    }
}

const std::vector<ChatDetails::Member>& Membership::members() const {
    static const std::vector<ChatDetails::Member> none;
    const auto& known = details.value();
    return known && known->members ? *known->members : none;
}

QString Membership::nameOf(const QString& user) const {
    if (user == conversation.accountID())
        return tr("You");
    const auto member = std::ranges::find(members(), user, &ChatDetails::Member::userId);
    if (member != members().end() && member->user)
        return member->user->name();
    const auto& row = conversation.chat.value();
    return conversation.isDirect() && row.memberIds && row.memberIds->contains(user) ? row.name()
                                                                                     : tr("Participant");
}

bool Membership::canMentionAll() const {
    return details.value() && details.value()->allowsEveryone(conversation.accountID());
}

std::optional<QString> Membership::postingRestriction() const {
    if (conversation.accessDenied)
        return tr("This chat is no longer available.");
    const auto& known = details.value();
    if (conversation.chat.value().type != u"group" || !known)
        return std::nullopt;
    if (!known->member(conversation.accountID()))
        return tr("You’re no longer in this group.");
    if (!known->maySend(conversation.accountID()))
        return tr("Only admins can send messages in this group.");
    return std::nullopt;
}

Task<std::optional<QString>> Membership::blockedPerson() const {
    const auto peer = conversation.chat.value().directPeerID(conversation.accountID());
    if (!peer)
        co_return std::nullopt;
    try {
        const auto person = co_await conversation.session.read<Person>(
            APIRequest("/users/" + pathSegment(*peer), HTTPMethod::get));
        if (person.id == *peer && person.relationship && person.relationship->status == u"blocked")
            co_return person.name();
    } catch (const std::exception&) {
        // It remains unknown whether the person is blocked.
    }
    co_return std::nullopt;
}

Task<> Membership::checkPosting() {
    const auto fetched = co_await fetch();
    const auto isOther = [&](const std::optional<QString>& known) {
        return known && fetched.historyMembershipId != known;
    };
    if (fetched.id != conversation.id() || isOther(conversation.history.loaded().membership) ||
        isOther(conversation.chat.value().historyMembershipId) || !fetched.maySend(conversation.accountID()))
        throw NetworkError(NetworkError::Kind::unavailable);
}

void Membership::invalidateReadReceipts() {
    auto changed = details.value();
    auto* const own = ownMember(changed, conversation.accountID());
    if (!conversation.isDirect() || !own)
        return;
    own->sendReadReceipts.reset();
    details = changed;
}

Task<> Membership::setReadReceipts(bool enabled) {
    auto known = details.value();
    const auto* const own = ownMember(known, conversation.accountID());
    if (!conversation.isDirect() || conversation.accessDenied || savingReceipts || !own ||
        !own->sendReadReceipts || own->sendReadReceipts == enabled)
        co_return;
    savingReceipts = true;
    const auto done = qScopeGuard([this] { savingReceipts = false; });
    const auto reply = co_await conversation.session.read<ChatDetails::Member>(
        APIRequest("/conversations/" + pathSegment(conversation.id()) + "/settings", HTTPMethod::patch)
            .json({{"send_read_receipts", enabled}}));
    known = details.value();
    auto* const member = ownMember(known, conversation.accountID());
    if (reply.userId != conversation.accountID() || reply.sendReadReceipts != enabled ||
        conversation.accessDenied || !member)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    ++detailsRevision;
    member->sendReadReceipts = enabled;
    details = known;
}

#include "moc_Membership.cpp"
