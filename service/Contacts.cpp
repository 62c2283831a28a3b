#include "Contacts.h"

#include <algorithm>
#include <ranges>

namespace service {

Relation Contacts::relation(const QString& account, const QString& other) const {
    const auto id = relationId(account, other);
    const auto* known = world.relations.find(id);
    return known ? *known : Relation{.id = id, .account = account, .other = other};
}

bool Contacts::areContacts(const QString& account, const QString& other) const {
    return relation(account, other).isContact;
}

bool Contacts::isBlocked(const QString& account, const QString& other) const {
    return world.isBlocked(account, other);
}

std::optional<QString> Contacts::status(const QString& account, const QString& other) const {
    if (relation(account, other).blocked)
        return "blocked";
    if (relation(other, account).blocked)
        return "not_available";
    if (areContacts(account, other) || responsibleAccount(other) == account)
        return "connected";
    if (openRequest(account, other))
        return "request_pending";
    if (openRequest(other, account))
        return "incoming_request";
    return {};
}

std::vector<const Account*> Contacts::related(const QString& account, bool Relation::* way) const {
    std::multimap<QString, const Account*> found;
    for (const auto& [id, relation] : world.relations)
        if (relation.account == account && relation.*way)
            if (const auto* other = world.accounts.find(relation.other))
                found.emplace(foldedForSearch(other->name), other);
    const auto byName = std::views::values(found);
    return {byName.begin(), byName.end()};
}

bool Contacts::isFoundBy(const Account& account, const QString& viewer) const {
    const auto owner = responsibleAccount(account.id);
    if (owner == viewer || areContacts(viewer, account.id))
        return true;
    if (isBlocked(viewer, account.id))
        return false;
    const int visibility = discovery(account).visibility;
    return visibility == 1 || (visibility == 2 && areContacts(owner, viewer));
}

Discovery Contacts::discovery(const Account& account) const {
    const auto* known = world.discoveries.find(account.id);
    return known ? *known : Discovery{.id = account.id, .visibility = account.isAgent() ? 2 : 1};
}

void Contacts::change(const QString& account, const QString& other,
                      const std::function<void(Relation&)>& change) {
    change(world.relations.add(relation(account, other)));
}

void Contacts::connect(const QString& account, const QString& other) {
    change(account, other, [](Relation& relation) { relation.isContact = true; });
    change(other, account, [](Relation& relation) { relation.isContact = true; });
    notifyAccount(account, "contact.updated", other);
    notifyAccount(other, "contact.updated", account);
}

void Contacts::disconnect(const QString& account, const QString& other) {
    for (const auto& [from, to] : {std::pair(account, other), std::pair(other, account)})
        change(from, to, [](Relation& relation) {
            relation = {.id = relation.id,
                        .account = relation.account,
                        .other = relation.other,
                        .blocked = relation.blocked};
        });
    dropRequests(account, other);
    notifyAccount(account, "contact.updated", other);
    notifyAccount(other, "contact.updated", account);
}

void Contacts::block(const QString& account, const QString& other, bool blocked) {
    change(account, other, [&](Relation& relation) { relation.blocked = blocked; });
    if (blocked)
        dropRequests(account, other);
    notifyAccount(account, "contact.updated", other);
    // Blocked people aren't notified. They only notice that the presence and the requests have disappeared.
    for (const auto& watcher : {account, other})
        hub.invalidatePresence(watcher);
}

const ContactRequest& Contacts::ask(const QString& source, const QString& target,
                                    const std::optional<QString>& introducedBy) {
    if (const auto* open = openRequest(source, target))
        return *open;
    const auto& request = world.contactRequests.add({.id = newId(),
                                                     .source = source,
                                                     .target = target,
                                                     .requester = responsibleAccount(source),
                                                     .introducedBy = introducedBy,
                                                     .occurred = world.stamp()});
    if (const auto* answered = openRequest(target, source)) {
        close(*answered, "approved");
        world.contactRequests.edit(request.id).state = "approved";
    } else if (responsibleAccount(source) == responsibleAccount(target) ||
               isAcceptedByAgent(source, target)) {
        close(request, "approved");
    } else {
        notifyAccount(target, "contact.request", source);
        notifyAccount(source, "contact.updated", target);
        announce(request);
        if (onAsked)
            onAsked(request);
    }
    return request;
}

void Contacts::announce(const ContactRequest& request) {
    const auto& target = *world.accounts.find(request.target);
    if (!target.isAgent())
        return notices.report(target.id, request.source, "friend_request", request.id);
    // A "friend_request" would open the profile of the person who asks, which doesn't mention the agent.
    notices.add({.account = *target.owner,
                 .source = "interaction",
                 .subject = request.id,
                 .title = world.accounts.find(request.source)->name,
                 .body = "Would like to reach " + target.name + ". Answer in Contacts, under My Vyns."});
}

bool Contacts::isAcceptedByAgent(const QString& source, const QString& target) const {
    return world.policyOf(target).manageContactRequests &&
           areContacts(responsibleAccount(target), responsibleAccount(source));
}

void Contacts::close(const ContactRequest& request, const QString& state) {
    auto& closed = world.contactRequests.edit(request.id);
    closed.state = state;
    ++closed.version;
    notices.remove(responsibleAccount(closed.target), closed.id);
    if (state == "approved") {
        if (responsibleAccount(closed.source) != responsibleAccount(closed.target))
            notices.report(responsibleAccount(closed.source), closed.target, "friend_accept", closed.id);
        return connect(closed.source, closed.target);
    }
    notifyAccount(closed.target, "contact.request", closed.source);
    notifyAccount(closed.source, "contact.updated", closed.target);
}

const ContactRequest* Contacts::openRequest(const QString& source, const QString& target) const {
    const auto found = std::ranges::find_if(world.contactRequests, [&](const auto& entry) {
        return entry.second.isOpen() && entry.second.source == source && entry.second.target == target;
    });
    return found == world.contactRequests.end() ? nullptr : &found->second;
}

std::vector<const ContactRequest*>
Contacts::requests(const std::function<bool(const ContactRequest&)>& isWanted) const {
    std::vector<const ContactRequest*> found;
    for (const auto& [id, request] : world.contactRequests)
        if (request.isOpen() && isWanted(request))
            found.push_back(&request);
    std::ranges::sort(found, std::greater(), &ContactRequest::occurred);
    return found;
}

QString Contacts::responsibleAccount(const QString& account) const {
    return world.accounts.find(account)->owner.value_or(account);
}

void Contacts::notifyAccount(const QString& account, const QString& event, const QString& other) const {
    hub.sendEvent({responsibleAccount(account)}, event, {{"account_id", account}, {"user_id", other}});
}

void Contacts::dropRequests(const QString& account, const QString& other) {
    for (const auto& [source, target] : {std::pair(account, other), std::pair(other, account)})
        if (const auto* request = openRequest(source, target)) {
            notices.remove(responsibleAccount(target), request->id);
            world.contactRequests.remove(QString(request->id));
        }
}

} // namespace service
