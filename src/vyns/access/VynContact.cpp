#include "VynContact.h"

#include "APIRequest.h"
#include "FoldedText.h"
#include "IdText.h"
#include "NameOrder.h"
#include "NetworkError.h"
#include "ShownName.h"
#include "Translated.h"
#include "Worker.h"

#include <QSet>
#include <algorithm>
#include <ranges>

namespace {

std::vector<VynContact> contactsIn(const ContactPreferencesPage& page, const QString& agent,
                                   const QString& owner) {
    auto rows = page.rows;
    if (page.candidates)
        rows.insert(rows.end(), page.candidates->begin(), page.candidates->end());
    std::vector<std::pair<QCollatorSortKey, VynContact>> sorted;
    const auto order = nameOrder();
    QSet<QString> known{agent};
    for (const auto& row : rows) {
        const auto& peer = row.otherAccount;
        if (row.accountUserId != agent || !isID(peer.userId) || known.contains(peer.userId))
            continue;
        known.insert(peer.userId);
        VynContact contact{.account = agent,
                           .owner = owner,
                           .connected = row.isContact,
                           .blocked = row.blockedByAccount.value_or(false),
                           .peer = peer,
                           .canEdit = row.canEdit && peer.isAvailable(),
                           .preferences = row.preferences};
        const auto name = contact.name();
        contact.searched = foldedForSearch(name + "\n@" + peer.username.value_or(QString()));
        sorted.emplace_back(order.sortKey(name), std::move(contact));
    }
    std::ranges::stable_sort(sorted, std::less<QCollatorSortKey>(), &decltype(sorted)::value_type::first);
    const auto contacts = std::views::values(sorted);
    return {contacts.begin(), contacts.end()};
}

} // namespace

QString VynContact::name() const {
    if (!peer.isAvailable())
        return translated("Unavailable");
    const auto& name = peer.displayName ? peer.displayName : peer.username;
    return name ? shownName(*name) : translated("Unknown");
}

QString VynContact::handle() const {
    return peer.isAvailable() && peer.username ? '@' + *peer.username : QString();
}

bool VynContact::manageable() const {
    return peer.userId != owner && peer.creatorUserId != account &&
           (peer.kind == u"person" || peer.kind == u"vyn");
}

bool VynContact::sameCreator() const {
    return peer.kind == u"vyn" && peer.creatorUserId == owner;
}

Task<std::vector<VynContact>> VynContact::load(ManagedVyn vyn, Session session) {
    const auto& agent = vyn.profile.id;
    const auto page = co_await session.read<ContactPreferencesPage>(
        APIRequest("/permissions/accounts/" + pathSegment(agent) + "/settings", HTTPMethod::get));
    if (!vyn.profile.belongs(session.account.id) || !session.token() ||
        (page.account && page.account->userId != agent))
        throw NetworkError(NetworkError::Kind::invalidResponse);

    // Sorting thousands of contacts takes a while.
    co_return co_await inBackground(
        [page, agent, owner = session.account.id] { return contactsIn(page, agent, owner); });
}

Task<> VynContact::apply(VynContact contact, Change change, Session session) {
    const bool isPossible = change == Change::block     ? !contact.blocked && contact.peer.isAvailable()
                            : change == Change::unblock ? contact.blocked
                                                        : contact.connected;
    if (!contact.manageable() || contact.owner != session.account.id || !isPossible)
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto path = "/permissions/accounts/" + pathSegment(contact.account) +
                      (change == Change::disconnect ? "/friendships/" : "/blocks/") +
                      pathSegment(contact.id());
    co_await session.perform(
        APIRequest(path, change == Change::block ? HTTPMethod::post : HTTPMethod::delete_));
}
