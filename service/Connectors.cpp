#include "Areas.h"
#include "Service.h"
#include "WebPages.h"

#include <QUrlQuery>
#include <algorithm>

namespace service {

using namespace std::chrono_literals;

namespace {

struct Provider {
    const char* id;
    const char* name;
    const char* description;
    /// False for services that can only be connected on a phone.
    bool signsIn = true;
};

constexpr Provider providers[]{{"gmail", "Gmail", "Read, search and send email"},
                               {"google_calendar", "Google Calendar", "See your week and make appointments"},
                               {"google_drive", "Google Drive", "Find and read your files"},
                               {"github", "GitHub", "Follow issues, reviews and releases"},
                               {"linear", "Linear", "Plan and update your team’s work"},
                               {"notion", "Notion", "Search and write pages"},
                               {"granola", "Granola", "Read your meeting notes"},
                               {"outlook", "Outlook", "Read, search and send email"},
                               {"plaid", "Bank accounts", "See balances and payments", false}};

struct Start {
    QString provider;
};
BOOST_DESCRIBE_STRUCT(Start, (), (provider))

const Provider& providerNamed(const QString& id) {
    const auto* provider =
        std::ranges::find_if(providers, [&](const Provider& known) { return id == known.id; });
    if (provider == std::end(providers))
        throw Refusal{404, "There is no such service."};
    return *provider;
}

QJsonValue listProviders() {
    QJsonArray list;
    for (const auto& provider : providers) {
        const QJsonArray reading{QString(provider.id) + ".read"},
            all{QString(provider.id) + ".read", QString(provider.id) + ".write"};
        list.append(
            QJsonObject{{"provider", provider.id},
                        {"name", provider.name},
                        {"description", provider.description},
                        {"supports_oauth", provider.signsIn},
                        {"oauth_configured", provider.signsIn},
                        {"reports_granted_scopes", true},
                        {"default_scopes", all},
                        {"scope_options", QJsonArray{QJsonObject{{"label", "Read and write"},
                                                                 {"description", "Your Vyn asks first"},
                                                                 {"scopes", all}},
                                                     QJsonObject{{"label", "Read only"},
                                                                 {"description", "Nothing is changed"},
                                                                 {"scopes", reading}}}}});
    }
    return list;
}

QJsonObject shown(const ConnectedService& connection) {
    const bool writes = connection.missingScopes.empty();
    return {
        {"last_used_at", toJson(connection.used)},
        {"provider", connection.provider},
        {"user_id", connection.account},
        {"status", "connected"},
        {"account_email", connection.email},
        {"capabilities", QJsonArray{QJsonObject{{"id", "read"}, {"label", "Read"}, {"granted", true}},
                                    QJsonObject{{"id", "write"}, {"label", "Write"}, {"granted", writes}}}},
        {"missing_scopes", toJson(connection.missingScopes)},
        {"created_at", connection.created}};
}

QJsonValue connections(const Service& service, const Call& call) {
    QJsonArray own;
    for (const auto& [id, connection] : service.world.connections)
        if (connection.account == call.caller.id)
            own.append(shown(connection));
    return QJsonObject{{"integrations", own}};
}

QJsonValue begin(Service& service, const Call& call) {
    const auto& provider = providerNamed(call.body<Start>().provider);
    if (!provider.signsIn)
        throw Refusal{400, "This service is connected from a phone."};
    const auto& attempt = service.world.connectionAttempts.add({.id = newSecret(),
                                                                .account = call.caller.id,
                                                                .provider = provider.id,
                                                                .expires = service.world.stamp(10min)});
    return QJsonObject{
        {"provider", provider.id},
        {"authorization_url", "https://" + service.server.host() + "/connect?state=" + attempt.id},
        {"state", attempt.id}};
}

QJsonValue disconnect(Service& service, const Call& call) {
    const auto provider = call.segment("provider");
    const auto id = call.caller.id + ' ' + provider;
    if (!service.world.connections.find(id))
        throw Refusal{404, "This service is not connected."};
    service.world.connections.remove(id);
    // Agents also lose their access to the service.
    for (const auto& [agent, account] : service.world.accounts)
        if (account.owner == call.caller.id)
            service.world.grant(agent, provider, false);
    return QJsonObject();
}

const ConnectionAttempt* attemptOf(const Service& service, const QString& state) {
    const auto* attempt = service.world.connectionAttempts.find(state);
    return attempt && attempt->expires > service.world.stamp() ? attempt : nullptr;
}

void showExpired(const Reply& reply) {
    show(reply, "This page has expired", "<p>Start again in Vyn OS.</p>", 400);
}

/// Simulates the page on which the other service asks whether Vyn may use an account.
void showProvider(const Service& service, const Request& request, const Reply& reply) {
    const auto* attempt = attemptOf(service, request.parameter("state"));
    if (!attempt)
        return showExpired(reply);
    const QString name = providerNamed(attempt->provider).name;
    const auto email = service.world.accounts.find(attempt->account)->email.toHtmlEscaped();
    const auto button = [](const QString& value, const QString& label, const QString& detail) {
        return QStringLiteral(
                   "<button name=\"answer\" value=\"%1\"><span>%2<small>%3</small></span></button>\n")
            .arg(value, label, detail);
    };
    show(reply, "Connect " + name,
         "<p>Vyn OS would like to use the " + name + " account of " + email +
             ".</p>\n<form method=\"post\">\n" + hidden("state", attempt->id) +
             button("complete", "Allow", "Read and write") +
             button("partial", "Allow reading only", "Nothing is changed") +
             "<button class=\"quiet\" name=\"answer\" value=\"\">Cancel</button>\n</form>");
}

void answerProvider(Service& service, const Request& request, const Reply& reply) {
    auto form = formOf(request);
    const auto* attempt = attemptOf(service, form["state"]);
    if (!attempt)
        return showExpired(reply);
    const bool allowed = form["answer"] == "complete" || form["answer"] == "partial";
    QUrlQuery query;
    query.addQueryItem("provider", attempt->provider);
    query.addQueryItem("state", attempt->id);
    query.addQueryItem("success", allowed ? "true" : "false");
    if (allowed) {
        query.addQueryItem("grant_status", form["answer"]);
        ConnectedService connection{.id = attempt->account + ' ' + attempt->provider,
                                    .account = attempt->account,
                                    .provider = attempt->provider,
                                    .email = service.world.accounts.find(attempt->account)->email,
                                    .created = service.world.stamp()};
        if (form["answer"] == "partial")
            connection.missingScopes.push_back(attempt->provider + ".write");
        service.world.connections.add(std::move(connection));
    }
    service.world.connectionAttempts.remove(form["state"]);
    reply.send({.status = 303,
                .headers = {{"Location", "vynos://integration-callback?" + query.toString().toUtf8()}}});
}

} // namespace

void serveConnectors(Service& service) {
    auto& api = service.api;
    api.route("GET", "/integrations/providers", [](const Call&) { return listProviders(); });
    api.route("GET", "/integrations", [&](const Call& call) { return connections(service, call); });
    api.route("POST", "/integrations/oauth/initiate", [&](const Call& call) { return begin(service, call); });
    api.route("DELETE", "/integrations/{provider}",
              [&](const Call& call) { return disconnect(service, call); });
    service.server.route("GET", "/connect",
                         [&](const auto& request, auto reply) { showProvider(service, request, reply); });
    service.server.route("POST", "/connect",
                         [&](const auto& request, auto reply) { answerProvider(service, request, reply); });
}

} // namespace service
