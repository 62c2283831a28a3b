#include "VynProfile.h"

#include "APIRequest.h"
#include "NetworkError.h"

bool VynProfile::available() const {
    const auto& target = settings.runtimeTarget;
    return !sandboxId && settings.cliBound != true && !setupState &&
           (!target || (target->kind == u"local" && !target->machineId));
}

bool VynProfile::matches(const VynIdentity& vyn, const QString& owner) const {
    return id == vyn.id && conversationId == vyn.chat && creatorUserId == owner &&
           accountUserId == vyn.agent && accountUserId != owner;
}

std::optional<QString> VynProfile::localMachine(const QString& workspace) const {
    const auto& target = settings.runtimeTarget;
    const bool runsThere = target && target->kind == u"local" && target->agentName == workspace &&
                           target->conversationId == conversationId;
    return runsThere ? target->machineId : std::nullopt;
}

Task<VynProfile> VynIdentity::profile(VynIdentity vyn, Session session) {
    const auto profiles = co_await session.read<std::vector<VynProfile>>(
        APIRequest("/me/assistants", HTTPMethod::get, Parameters{{"assistant_id", vyn.id}}));
    for (const auto& profile : profiles)
        if (profile.matches(vyn, session.account.id))
            co_return profile;
    throw NetworkError(NetworkError::Kind::unavailable);
}
