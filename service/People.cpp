#include "People.h"

#include "Areas.h"

#include <algorithm>

namespace service {

namespace {

struct Decision {
    QString action;
    QString requestId;
};
BOOST_DESCRIBE_STRUCT(Decision, (), (action, requestId))

struct StateChange {
    bool phoneDiscoverable;
};
BOOST_DESCRIBE_STRUCT(StateChange, (), (phoneDiscoverable))

struct LinkReplacement {
    QString expectedUrl;
};
BOOST_DESCRIBE_STRUCT(LinkReplacement, (), (expectedUrl))

struct NotesChange {
    std::optional<QString> nickname;
    std::optional<std::vector<QString>> phoneNumbers;
    std::optional<std::vector<QString>> tags;
    std::optional<QString> notes;
    std::optional<std::vector<QUuid>> photoMediaIds;
};
BOOST_DESCRIBE_STRUCT(NotesChange, (), (nickname, phoneNumbers, tags, notes, photoMediaIds))

QString spelled(const QUuid& id) {
    return id.toString(QUuid::WithoutBraces);
}

bool matches(const Account& account, const QString& query) {
    return foldedForSearch(account.name).contains(query) ||
           ('@' + foldedForSearch(account.username)).contains(query);
}

bool hasNumber(const Service& service, const Account& account, QString query) {
    const auto* methods = service.world.signInMethods.find(account.id);
    return methods && methods->phone && methods->phone == query.remove(' ') &&
           service.contacts.discovery(account).byPhone;
}

/// A contact, under the nickname that the viewer has chosen.
QJsonObject contact(const Service& service, const Account& account, const QString& viewer) {
    auto person = personSeen(service, account, viewer);
    const auto* notes = service.world.notes.find(relationId(viewer, account.id));
    if (notes && notes->nickname)
        person["display_name"] = *notes->nickname;
    QJsonObject contact{{"person", person}};
    if (account.owner)
        contact["creator"] = service.wire.person(*service.world.accounts.find(*account.owner));
    return contact;
}

QJsonValue people(const Service& service, const Call& call) {
    const bool blocked = call.parameter("blocked") == "true";
    const auto query = foldedForSearch(call.parameter("q").trimmed());
    auto found =
        service.contacts.related(call.caller.id, blocked ? &Relation::blocked : &Relation::isContact);
    std::erase_if(found, [&](const auto* account) {
        const auto* notes = service.world.notes.find(relationId(call.caller.id, account->id));
        const bool isNamed = notes && foldedForSearch(notes->nickname.value_or(QString())).contains(query);
        return (!blocked && service.contacts.relation(call.caller.id, account->id).blocked) ||
               !(matches(*account, query) || isNamed);
    });
    return pageOf(call, found,
                  [&](const Account& account) { return contact(service, account, call.caller.id); });
}

QJsonValue requests(const Service& service, const Call& call) {
    const bool received = call.parameter("direction") != "sent";
    const auto& caller = call.caller.id;
    const auto found = service.contacts.requests([&](const ContactRequest& request) {
        return (received ? request.target : request.source) == caller;
    });
    return pageOf(call, found, [&](const ContactRequest& request) {
        const auto& other = *service.world.accounts.find(received ? request.source : request.target);
        QJsonObject shown{{"id", request.id},
                          {"request_id", request.id},
                          {"contact", contact(service, other, caller)},
                          {"kind", request.introducedBy ? "introduction" : "contact"},
                          {"occurred_at", request.occurred}};
        if (request.introducedBy)
            shown["introduced_by"] = service.wire.person(*service.world.accounts.find(*request.introducedBy));
        return shown;
    });
}

QJsonValue decide(Service& service, const Call& call) {
    const auto decision = call.body<Decision>();
    const auto* request = service.world.contactRequests.find(decision.requestId);
    if (!request || !request->isOpen() || request->target != call.caller.id ||
        request->source != call.segment("id"))
        throw Refusal{404, "This request is no longer open."};
    if (decision.action != "accept" && decision.action != "decline")
        throw Refusal{400, "A request is accepted or declined."};
    service.contacts.close(*request, decision.action == "accept" ? "approved" : "declined");
    return QJsonObject{{"status", request->state}};
}

QJsonObject outcome(const ContactRequest& request) {
    return {{"status", request.isOpen() ? "pending" : "trusted"}, {"request_id", request.id}};
}

QJsonValue connect(Service& service, const Call& call) {
    const auto& other = reachable(service, call.segment("id"), call.caller.id);
    if (service.contacts.areContacts(call.caller.id, other.id))
        return QJsonObject{{"status", "trusted"}};
    return outcome(service.contacts.ask(call.caller.id, other.id));
}

QJsonValue disconnect(Service& service, const Call& call) {
    const auto other = call.segment("id");
    if (!service.contacts.areContacts(call.caller.id, other))
        throw Refusal{404, "This is not one of your contacts."};
    service.contacts.disconnect(call.caller.id, other);
    return QJsonObject();
}

QJsonValue block(Service& service, const Call& call, bool blocked) {
    const auto* other = service.world.accounts.find(call.segment("id"));
    if (!other || other == &call.caller || other->owner == call.caller.id)
        throw Refusal{404, "There is no such person."};
    service.contacts.block(call.caller.id, other->id, blocked);
    return QJsonObject();
}

QJsonObject state(const Service& service, const Account& caller) {
    const auto received =
        service.contacts.requests([&](const ContactRequest& request) { return request.target == caller.id; });
    return {{"requests_count", qint64(received.size())},
            {"phone_discoverable", service.contacts.discovery(caller).byPhone}};
}

QJsonValue changeState(Service& service, const Call& call) {
    auto discovery = service.contacts.discovery(call.caller);
    discovery.byPhone = call.body<StateChange>().phoneDiscoverable;
    service.world.discoveries.add(discovery);
    return state(service, call.caller);
}

QJsonValue search(const Service& service, const Call& call) {
    const auto query = foldedForSearch(call.parameter("q").trimmed());
    if (query.isEmpty())
        throw Refusal{400, "Say who to search for."};
    std::vector<const Account*> found;
    for (const auto& [id, account] : service.world.accounts)
        if (&account != &call.caller &&
            ((matches(account, query) && service.contacts.isFoundBy(account, call.caller.id)) ||
             (hasNumber(service, account, query) && !service.contacts.isBlocked(call.caller.id, id))))
            found.push_back(&account);
    std::ranges::sort(found, {}, [](const auto* account) { return foldedForSearch(account->name); });
    constexpr size_t enough = 50;
    found.resize(std::min(found.size(), enough));
    QJsonArray people;
    for (const auto* account : found)
        people.append(personSeen(service, *account, call.caller.id));
    return people;
}

QJsonValue person(const Service& service, const Call& call, const Account* account) {
    if (!account)
        throw Refusal{404, "There is no such person."};
    return personSeen(service, *account, call.caller.id);
}

QString linkOf(Service& service, const Account& account, bool renewed) {
    auto discovery = service.contacts.discovery(account);
    if (renewed || discovery.code.isEmpty()) {
        discovery.code = newSecret().left(22);
        service.world.discoveries.add(discovery);
    }
    return "https://" + service.server.host() + "/invite/" + discovery.code;
}

QJsonValue replaceLink(Service& service, const Call& call) {
    if (call.body<LinkReplacement>().expectedUrl != linkOf(service, call.caller, false))
        throw Refusal{409, "Your link has changed."};
    return QJsonObject{{"url", linkOf(service, call.caller, true)}};
}

/// Accepting an invitation makes both people contacts immediately. Each invitation only works for one person.
QJsonValue claim(Service& service, const Call& call, const PersonalInvitation& invitation) {
    // The client may repeat the request if it hasn't received the answer.
    if (invitation.claimedBy == call.caller.id &&
        service.contacts.areContacts(call.caller.id, invitation.creator))
        return QJsonObject{{"status", "trusted"}};
    if (invitation.claimedBy || invitation.expires <= service.world.stamp())
        throw Refusal{404, "This link no longer works."};
    const auto& friendly = reachable(service, invitation.creator, call.caller.id);
    service.world.invitations.edit(invitation.id).claimedBy = call.caller.id;
    service.contacts.connect(call.caller.id, friendly.id);
    return QJsonObject{{"status", "trusted"}};
}

QJsonValue followLink(Service& service, const Call& call) {
    const auto code = call.segment("code");
    if (const auto* invitation = service.world.invitations.find(code))
        return claim(service, call, *invitation);
    const auto found = std::ranges::find_if(service.world.discoveries,
                                            [&](const auto& entry) { return entry.second.code == code; });
    if (found == service.world.discoveries.end())
        throw Refusal{404, "This link no longer works."};
    const auto& owner = reachable(service, found->first, call.caller.id);
    if (service.contacts.areContacts(call.caller.id, owner.id))
        return QJsonObject{{"status", "trusted"}};
    return outcome(service.contacts.ask(call.caller.id, owner.id));
}

PrivateNotes notesOf(const Service& service, const Call& call) {
    const auto* other = service.world.accounts.find(call.segment("id"));
    if (!other || other == &call.caller)
        throw Refusal{404, "There is no such person."};
    const auto id = relationId(call.caller.id, other->id);
    const auto* notes = service.world.notes.find(id);
    return notes ? *notes : PrivateNotes{.id = id};
}

QJsonValue answer(const PrivateNotes& notes) {
    auto answer = toJson(notes, Keys::snakeCase).toObject();
    answer.remove("id");
    return answer;
}

void checkLength(const QString& text, int maximum) {
    if (text.toUcs4().size() > maximum)
        throw Refusal{400, "Use up to " + QString::number(maximum) + " characters."};
}

QJsonValue changeNotes(Service& service, const Call& call) {
    const auto change = call.body<NotesChange>();
    const auto sent = call.request.json();
    auto notes = notesOf(service, call);
    if (sent.contains("nickname"))
        notes.nickname = change.nickname;
    if (sent.contains("notes"))
        notes.notes = change.notes;
    notes.phoneNumbers = change.phoneNumbers.value_or(notes.phoneNumbers);
    notes.tags = change.tags.value_or(notes.tags);
    if (change.photoMediaIds) {
        notes.photoMediaIds.clear();
        for (const auto& id : *change.photoMediaIds) {
            const auto* photo = service.world.media.find(spelled(id));
            if (!photo || photo->owner != call.caller.id)
                throw Refusal{400, "Upload the photo first."};
            notes.photoMediaIds.push_back(photo->id);
        }
    }
    checkLength(notes.nickname.value_or(QString()), 100);
    checkLength(notes.notes.value_or(QString()), 10000);
    for (const auto& number : notes.phoneNumbers)
        checkLength(number, 50);
    for (const auto& tag : notes.tags)
        checkLength(tag, 100);
    service.world.notes.add(notes);
    service.contacts.notifyAccount(call.caller.id, "contact.updated", call.segment("id"));
    return answer(notes);
}

} // namespace

QJsonObject personSeen(const Service& service, const Account& account, const QString& viewer) {
    auto person = service.wire.person(account);
    if (const auto status = service.contacts.status(viewer, account.id); status && account.id != viewer)
        person["relationship"] = QJsonObject{{"status", *status}};
    return person;
}

const Account& reachable(const Service& service, const QString& id, const QString& viewer) {
    const auto* account = service.world.accounts.find(id);
    if (!account || id == viewer || service.contacts.isBlocked(viewer, id))
        throw Refusal{404, "There is no such person."};
    return *account;
}

void servePeople(Service& service) {
    auto& api = service.api;
    api.route("GET", "/contacts/people", [&](const Call& call) { return people(service, call); });
    api.route("POST", "/contacts/people/{id}/connect",
              [&](const Call& call) { return connect(service, call); });
    api.route("POST", "/permissions/contacts/{id}/disconnect",
              [&](const Call& call) { return disconnect(service, call); });
    api.route("GET", "/contacts/requests", [&](const Call& call) { return requests(service, call); });
    api.route("POST", "/contacts/requests/{id}", [&](const Call& call) { return decide(service, call); });
    api.route("GET", "/contacts/state", [&](const Call& call) { return state(service, call.caller); });
    api.route("PATCH", "/contacts/state", [&](const Call& call) { return changeState(service, call); });
    api.route("GET", "/contacts/link",
              [&](const Call& call) { return QJsonObject{{"url", linkOf(service, call.caller, false)}}; });
    api.route("POST", "/contacts/link/replace", [&](const Call& call) { return replaceLink(service, call); });
    api.route("POST", "/contacts/links/{code}", [&](const Call& call) { return followLink(service, call); });

    api.route("GET", "/users/search", [&](const Call& call) { return search(service, call); });
    api.route("GET", "/users/by-username/{name}", [&](const Call& call) {
        const auto* account = service.world.accountNamed(call.segment("name"));
        // `accountNamed` also finds accounts by their email address.
        return person(service, call,
                      account && account->username.compare(call.segment("name"), Qt::CaseInsensitive) == 0
                          ? account
                          : nullptr);
    });
    api.route("GET", "/users/{id}", [&](const Call& call) {
        return person(service, call, service.world.accounts.find(call.segment("id").toLower()));
    });
    api.route("POST", "/users/{id}/block", [&](const Call& call) { return block(service, call, true); });
    api.route("DELETE", "/users/{id}/block", [&](const Call& call) { return block(service, call, false); });
    api.route("GET", "/users/{id}/private-contact-details",
              [&](const Call& call) { return answer(notesOf(service, call)); });
    api.route("PATCH", "/users/{id}/private-contact-details",
              [&](const Call& call) { return changeNotes(service, call); });
}

} // namespace service
