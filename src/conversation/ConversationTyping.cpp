/*
 * Typing indicators are end times in a map that is copied, changed and assigned back as a whole;
 * they run out when a caller passes the time to expireTyping(). The read receipt setting sits in
 * the user's own member record within the details, and setReadReceipts() changes it there after
 * the service has confirmed the new value.
 */
#include "APIRequest.h"
#include "Conversation.h"
#include "NetworkError.h"

#include <QScopeGuard>
#include <algorithm>

// Who is typing, and the user's own setting for read receipts.

namespace {

constexpr int typingSeconds = 10;
constexpr int lateSignalMilliseconds = 2000;

// The result points into the details passed in, so callers work on a copy and assign it back to
// publish the change.
ChatDetails::Member* ownMember(std::optional<ChatDetails>& details, const QString& account) {
    if (!details || !details->members)
        return nullptr;
    const auto own = std::ranges::find(*details->members, account, &ChatDetails::Member::userId);
    return own == details->members->end() ? nullptr : &*own;
}

} // namespace

QString Conversation::typingKey(const QString& user) const {
    return isDirect() ? id() : user;
}

void Conversation::setTyping(const QString& user, bool active, const QDateTime& now) {
    if (user == accountID())
        return;
    const auto key = typingKey(user);
    auto people = typing.value();
    if (active) {
        // The signal was sent before the reply that has already come.
        const auto reply = recentVynReplies.find(key);
        // With a reply at 0 ms, a signal at 1999 ms is dropped and one at 2000 ms counts.
        if (reply != recentVynReplies.end() && reply->second.msecsTo(now) < lateSignalMilliseconds)
            return;
        // Each further signal replaces the end time, so steady typing keeps the indicator up.
        people[key] = now.addSecs(typingSeconds);
    } else {
        people.erase(key);
    }
    typing = people;
}

void Conversation::clearTyping() {
    typing = std::map<QString, QDateTime>();
}

void Conversation::expireTyping(const QDateTime& at) {
    auto people = typing.value();
    std::erase_if(people, [&](const auto& entry) { return entry.second <= at; });
    typing = people;
}

void Conversation::invalidateReadReceipts() {
    auto changed = details.value();
    auto* const own = ownMember(changed, accountID());
    if (!isDirect() || !own)
        return;
    // Empty means unknown, and setReadReceipts() does nothing until a value is known again.
    own->sendReadReceipts.reset();
    details = changed;
}

Task<> Conversation::setReadReceipts(bool enabled) {
    auto known = details.value();
    const auto* const own = ownMember(known, accountID());
    if (!isDirect() || accessDenied || savingReceipts || !own || !own->sendReadReceipts ||
        own->sendReadReceipts == enabled)
        co_return;
    savingReceipts = true;
    // Clears the flag on every way out, including a failed request, which would otherwise block
    // later changes.
    const auto done = qScopeGuard([this] { savingReceipts = false; });
    const auto reply = co_await session.read<ChatDetails::Member>(
        APIRequest("/conversations/" + pathSegment(id()) + "/settings", HTTPMethod::patch)
            .json({{"send_read_receipts", enabled}}));
    // The details may have changed during the request, so they are read again and the member is
    // looked up anew; writing the earlier copy would undo those changes.
    known = details.value();
    auto* const member = ownMember(known, accountID());
    // Throwing here leaves the details as they were.
    if (reply.userId != accountID() || reply.sendReadReceipts != enabled || accessDenied || !member)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    ++detailsRevision;
    member->sendReadReceipts = enabled;
    details = known;
}
