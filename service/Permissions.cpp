#include "Areas.h"
#include "People.h"

#include <algorithm>

namespace service {

namespace {

struct SettingChange {
    QString kind;
    QJsonValue value;
};
BOOST_DESCRIBE_STRUCT(SettingChange, (), (kind, value))

struct Verdict {
    bool approve;
};
BOOST_DESCRIBE_STRUCT(Verdict, (), (approve))

struct PolicyChange {
    int version;
    std::optional<bool> paused;
    std::optional<bool> manageContactRequests;
    std::optional<bool> allowPostEngagement;
};
BOOST_DESCRIBE_STRUCT(PolicyChange, (), (version, paused, manageContactRequests, allowPostEngagement))

/// The caller or one of the caller's agents.
const Account& ownAccount(const Service& service, const Call& call) {
    const auto* account = service.world.accounts.find(call.segment("account"));
    if (!account || service.contacts.responsibleAccount(account->id) != call.caller.id)
        throw Refusal{404, "This is not one of your accounts."};
    return *account;
}

const Account& ownAgent(const Service& service, const Call& call) {
    const auto& account = ownAccount(service, call);
    if (!account.isAgent())
        throw Refusal{404, "There is no such agent."};
    return account;
}

QJsonObject peer(const Service& service, const Account& account, bool available) {
    QJsonObject peer{{"user_id", account.id},        {"kind", account.isAgent() ? "vyn" : "person"},
                     {"available", available},       {"display_name", account.name},
                     {"username", account.username}, {"avatar_url", service.wire.pictureUrl(account)}};
    if (account.owner) {
        const auto& owner = *service.world.accounts.find(*account.owner);
        peer["creator_user_id"] = owner.id;
        peer["creator_display_name"] = owner.name;
        peer["creator_username"] = owner.username;
    }
    return peer;
}

QJsonObject preferences(const Relation& relation) {
    return {{"sharing_level", relation.sharingLevel},
            {"starred", relation.starred},
            {"messages_only", relation.messagesOnly},
            {"hide_my_posts", relation.hideMyPosts},
            {"hide_their_posts", relation.hideTheirPosts}};
}

QJsonObject row(const Service& service, const QString& account, const Account& other) {
    const auto relation = service.contacts.relation(account, other.id);
    auto row = preferences(relation);
    row["account_user_id"] = account;
    row["other_account"] = peer(service, other, !service.contacts.relation(other.id, account).blocked);
    row["is_contact"] = relation.isContact;
    row["blocked_by_account"] = relation.blocked;
    row["can_edit"] = relation.isContact;
    return row;
}

/// The accounts that an agent could contact: its owner's contacts and other agents.
std::vector<const Account*> candidates(const Service& service, const Account& agent) {
    auto found = service.contacts.related(*agent.owner, &Relation::isContact);
    for (const auto& [id, account] : service.world.accounts)
        if (account.owner == agent.owner && id != agent.id)
            found.push_back(&account);
    return found;
}

QJsonValue settings(const Service& service, const Call& call) {
    const auto& account = ownAccount(service, call);
    std::set<const Account*> shown;
    QJsonArray rows, others;
    for (const auto way : {&Relation::isContact, &Relation::blocked})
        for (const auto* other : service.contacts.related(account.id, way))
            if (shown.insert(other).second)
                rows.append(row(service, account.id, *other));
    if (account.isAgent())
        for (const auto* other : candidates(service, account))
            if (shown.insert(other).second)
                others.append(row(service, account.id, *other));
    return QJsonObject{{"account", peer(service, account, true)}, {"rows", rows}, {"candidates", others}};
}

QJsonValue changeSetting(Service& service, const Call& call) {
    const auto change = call.body<SettingChange>();
    const auto& account = ownAccount(service, call);
    const auto other = call.segment("other");
    if (!service.contacts.areContacts(account.id, other))
        throw Refusal{404, "This is not one of your contacts."};
    static const std::map<QString, bool Relation::*> switches{
        {"starred", &Relation::starred},
        {"messages_only", &Relation::messagesOnly},
        {"hide_my_posts", &Relation::hideMyPosts},
        {"hide_their_posts", &Relation::hideTheirPosts}};
    static const QStringList levels{"basics", "personal", "sensitive"};
    const auto known = switches.find(change.kind);
    if (known == switches.end() ? change.kind != "sharing_level" || !levels.contains(change.value.toString())
                                : !change.value.isBool())
        throw Refusal{400, "There is no such setting."};
    service.contacts.change(account.id, other, [&](Relation& relation) {
        if (known == switches.end())
            relation.sharingLevel = change.value.toString();
        else
            relation.*known->second = change.value.toBool();
    });
    service.contacts.notifyAccount(account.id, "contact.updated", other);
    return preferences(service.contacts.relation(account.id, other));
}

QJsonObject shown(const Service& service, const ContactRequest& request) {
    const auto& accounts = service.world.accounts;
    const auto& source = *accounts.find(request.source);
    const auto& target = *accounts.find(request.target);
    const bool isReachable = !service.contacts.isBlocked(source.id, target.id);
    QJsonObject shown{{"request_id", request.id},
                      {"vyn_user_id", target.id},
                      {"vyn_display_name", target.name},
                      {"requester_user_id", request.requester},
                      {"requester_display_name", accounts.find(request.requester)->name},
                      {"kind", source.isAgent() ? "vyn_communication" : "message"},
                      {"state", request.state},
                      {"version", request.version},
                      {"source_account", peer(service, source, isReachable)},
                      {"target_account", peer(service, target, isReachable)},
                      {"vyn_available", isReachable},
                      {"source_vyn_available", isReachable}};
    if (source.isAgent()) {
        shown["source_vyn_user_id"] = source.id;
        shown["source_vyn_display_name"] = source.name;
    }
    if (!request.isOpen())
        shown["outcome"] = request.state;
    return shown;
}

/// Requests between people are answered by "/contacts/requests".
bool concernsAgent(const Service& service, const ContactRequest& request) {
    return service.world.accounts.find(request.source)->isAgent() ||
           service.world.accounts.find(request.target)->isAgent();
}

QJsonValue requests(const Service& service, const Call& call) {
    const bool received = call.parameter("direction") != "sent";
    const auto found = service.contacts.requests([&](const ContactRequest& request) {
        return concernsAgent(service, request) &&
               service.contacts.responsibleAccount(received ? request.target : request.source) ==
                   call.caller.id;
    });
    return pageOf(call, found, [&](const ContactRequest& request) { return shown(service, request); });
}

const ContactRequest& openRequest(const Service& service, const Call& call, QString ContactRequest::* side) {
    const auto* request = service.world.contactRequests.find(call.segment("request"));
    if (!request || !request->isOpen() ||
        service.contacts.responsibleAccount(request->*side) != call.caller.id)
        throw Refusal{404, "This request is no longer open."};
    return *request;
}

QJsonValue close(Service& service, const ContactRequest& request, const QString& state) {
    service.contacts.close(request, state);
    return shown(service, request);
}

QJsonValue ask(Service& service, const QString& source, const QString& target) {
    const auto& other = reachable(service, target, source);
    if (!service.contacts.isFoundBy(other, service.contacts.responsibleAccount(source)))
        throw Refusal{404, "There is no such person."};
    if (service.contacts.areContacts(source, target))
        throw Refusal{409, "They are connected already."};
    return shown(service, service.contacts.ask(source, target));
}

QJsonValue blockForAgent(Service& service, const Call& call, bool blocked) {
    const auto& agent = ownAgent(service, call);
    const auto* other = service.world.accounts.find(call.segment("other"));
    if (!other || other == &agent || other->id == call.caller.id)
        throw Refusal{404, "There is no such person."};
    service.contacts.block(agent.id, other->id, blocked);
    return QJsonObject();
}

QJsonValue disconnectAgent(Service& service, const Call& call) {
    const auto& agent = ownAgent(service, call);
    if (!service.contacts.areContacts(agent.id, call.segment("other")))
        throw Refusal{404, "They are not connected."};
    service.contacts.disconnect(agent.id, call.segment("other"));
    return QJsonObject();
}

QJsonObject shown(const AgentPolicy& policy) {
    return {{"version", policy.version},
            {"paused", policy.paused},
            {"manage_contact_requests", policy.manageContactRequests},
            {"allow_post_engagement", policy.allowPostEngagement}};
}

QJsonValue changePolicy(Service& service, const Call& call) {
    const auto change = call.body<PolicyChange>();
    auto policy = service.world.policyOf(ownAgent(service, call).id);
    if (change.version != policy.version)
        throw Refusal{409, "This was changed elsewhere."};
    ++policy.version;
    policy.paused = change.paused.value_or(policy.paused);
    policy.manageContactRequests = change.manageContactRequests.value_or(policy.manageContactRequests);
    policy.allowPostEngagement = change.allowPostEngagement.value_or(policy.allowPostEngagement);
    return shown(service.world.policies.add(policy));
}

QJsonObject capabilities() {
    return {{"protocol", 1},
            {"authority", "relationship"},
            {"available", true},
            {"capabilities", QJsonArray{"contact_permissions_v1", "exact_vyn_discovery_v1",
                                        "relationship_settings_v1", "permission_request_withdrawal_v1"}}};
}

} // namespace

void servePermissions(Service& service) {
    auto& api = service.api;
    const QByteArray account = "/permissions/accounts/{account}";
    const QByteArray request = "/permissions/requests/{request}";
    api.route("GET", "/permissions", [](const Call&) { return capabilities(); });
    api.route("GET", account + "/settings", [&](const Call& call) { return settings(service, call); });
    api.route("PATCH", account + "/settings/{other}",
              [&](const Call& call) { return changeSetting(service, call); });
    api.route("GET", account + "/policy",
              [&](const Call& call) { return shown(service.world.policyOf(ownAgent(service, call).id)); });
    api.route("PATCH", account + "/policy", [&](const Call& call) { return changePolicy(service, call); });
    api.route("POST", account + "/blocks/{other}",
              [&](const Call& call) { return blockForAgent(service, call, true); });
    api.route("DELETE", account + "/blocks/{other}",
              [&](const Call& call) { return blockForAgent(service, call, false); });
    api.route("DELETE", account + "/friendships/{other}",
              [&](const Call& call) { return disconnectAgent(service, call); });
    api.route("POST", account + "/requests/{other}", [&](const Call& call) {
        return ask(service, ownAgent(service, call).id, call.segment("other"));
    });
    api.route("POST", "/permissions/vyns/{agent}/requests",
              [&](const Call& call) { return ask(service, call.caller.id, call.segment("agent")); });

    api.route("GET", "/permissions/requests", [&](const Call& call) { return requests(service, call); });
    api.route("POST", request + "/decision", [&](const Call& call) {
        const auto& open = openRequest(service, call, &ContactRequest::target);
        return close(service, open, call.body<Verdict>().approve ? "approved" : "declined");
    });
    api.route("POST", request + "/withdraw", [&](const Call& call) {
        return close(service, openRequest(service, call, &ContactRequest::source), "withdrawn");
    });
}

} // namespace service
