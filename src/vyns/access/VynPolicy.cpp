#include "VynPolicy.h"

#include "APIRequest.h"
#include "NetworkError.h"

namespace {

APIRequest requestFor(const QString& agent, HTTPMethod method) {
    return {"/permissions/accounts/" + pathSegment(agent) + "/policy", method};
}

struct PolicyField {
    const char* key;
    bool VynPolicy::* value;
};

/// In the order of `VynPolicy::Setting`.
constexpr PolicyField fields[]{{"paused", &VynPolicy::paused},
                               {"manage_contact_requests", &VynPolicy::manageContactRequests},
                               {"allow_post_engagement", &VynPolicy::allowPostEngagement}};

} // namespace

bool VynPolicy::operator[](Setting setting) const {
    return this->*fields[size_t(setting)].value;
}

Task<VynPolicy> VynPolicy::load(QString agent, Session session) {
    co_return co_await session.read<VynPolicy>(requestFor(agent, HTTPMethod::get));
}

Task<VynPolicy> VynPolicy::change(VynPolicy known, Setting setting, bool on, QString agent, Session session) {
    const auto changed = co_await session.read<VynPolicy>(
        requestFor(agent, HTTPMethod::patch)
            .json({{"version", known.version}, {fields[size_t(setting)].key, on}}));
    if (changed[setting] != on)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    co_return changed;
}
