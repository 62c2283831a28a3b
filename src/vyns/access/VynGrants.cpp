#include "VynGrants.h"

#include "APIRequest.h"
#include "Connector.h"
#include "IdText.h"
#include "NetworkError.h"
#include "SharedPromise.h"

#include <algorithm>

namespace {

/// The connectors that can be granted to agents, by id, with their names.
const auto& supported() {
    static const std::map<QString, QString> names{{"gmail", "Gmail"},
                                                  {"google_calendar", "Google Calendar"},
                                                  {"google_drive", "Google Drive"},
                                                  {"github", "GitHub"},
                                                  {"linear", "Linear"},
                                                  {"notion", "Notion"},
                                                  {"granola", "Granola"},
                                                  {"outlook", "Outlook"}};
    return names;
}

} // namespace

std::vector<VynGrants::Service> VynGrants::services(const QString& agent,
                                                    const QSet<QString>& connected) const {
    if (agentUserId != agent ||
        std::ranges::any_of(grants, [&](const Grant& grant) { return grant.agentUserId != agent; }))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    // Granted connectors are also listed after they have been disconnected.
    std::map<QString, bool> granted;
    for (const auto& grant : grants)
        if (grant.source == u"creator")
            granted[grant.provider] = true;
    for (const auto& provider : connected)
        if (supported().contains(provider))
            granted.try_emplace(provider, false);

    std::vector<Service> services;
    for (const auto& [provider, isGranted] : granted) {
        const auto known = supported().find(provider);
        if (!Connector::isHidden(provider) && isPlainID(provider))
            services.push_back({.id = provider,
                                .name = known == supported().end() ? provider : known->second,
                                .granted = isGranted});
    }
    return services;
}

Task<std::vector<VynGrants::Service>> VynGrants::load(ManagedVyn vyn, Session session) {
    const SharedTask grantsRead(
        session.read<VynGrants>(APIRequest(vyn.path() + "/integration-grants", HTTPMethod::get)));
    const SharedTask connectionsRead(Connector::connections(session));
    const auto grants = co_await grantsRead.value();
    QSet<QString> connected;
    for (const auto& connection : co_await connectionsRead.value())
        if (connection.status == u"connected")
            connected.insert(connection.provider);
    co_return grants.services(vyn.profile.id, connected);
}

Task<> VynGrants::change(Service service, ManagedVyn vyn, Session session) {
    const auto path = vyn.path() + "/integration-grants/" + pathSegment(service.id);
    if (service.granted) {
        co_await session.perform(APIRequest(path, HTTPMethod::delete_));
        co_return;
    }
    if (!supported().contains(service.id))
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto grant = co_await session.read<Grant>(APIRequest(path, HTTPMethod::put));
    if (grant != Grant{.agentUserId = vyn.profile.id, .provider = service.id, .source = "creator"})
        throw NetworkError(NetworkError::Kind::invalidResponse);
}
