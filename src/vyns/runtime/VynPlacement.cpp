#include "VynPlacement.h"

#include "APIRequest.h"
#include "IdText.h"
#include "NetworkError.h"
#include "VynProfile.h"

namespace {

std::optional<QUuid> sandboxNamed(const std::optional<QString>& id) {
    return id && isID(*id) ? std::optional(QUuid(*id)) : std::nullopt;
}

} // namespace

std::optional<VynPlacement> VynPlacement::of(const VynProfile& profile) {
    const auto& settings = profile.settings;
    if (settings.runtime != u"cli")
        return std::nullopt;
    const auto sandbox = sandboxNamed(profile.sandboxId);
    if (const auto& target = settings.runtimeTarget) {
        if (const auto connection = VynConnection::current(profile))
            return VynPlacement{Local{*connection, settings.runtimeBoundAt}};
        const bool isThere = target->kind == u"sandbox" && sandbox &&
                             sandboxNamed(target->sandboxId) == sandbox &&
                             (!target->conversationId || target->conversationId == profile.conversationId);
        return isThere ? std::optional(VynPlacement{Cloud{*sandbox}}) : std::nullopt;
    }
    const auto left = VynConnection::previous(profile);
    if (!sandbox || !left || settings.runtimeBoundAt)
        return std::nullopt;
    return VynPlacement{Preparing{*sandbox, *left}};
}

APIRequest VynPlacement::selectCloud(const QUuid& sandbox) const {
    const auto* preparing = std::get_if<Preparing>(&place);
    const auto* local = std::get_if<Local>(&place);
    if (!local && (!preparing || preparing->sandbox != sandbox))
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto& connection = local ? local->connection : preparing->left;
    QJsonObject body{{"sandbox_id", sandbox.toString(QUuid::WithoutBraces)},
                     {"conversation_id", connection.chat},
                     {"expected_local", QJsonValue::Null},
                     {"expected_bound_at", QJsonValue::Null}};
    if (local)
        body["expected_local"] = QJsonObject{{"machine_id", connection.machine},
                                             {"agent_name", connection.name},
                                             {"conversation_id", connection.chat}};
    if (local && local->boundAt)
        body["expected_bound_at"] = *local->boundAt;
    return APIRequest("/me/assistants/" + pathSegment(connection.setup) + "/cloud-computer", HTTPMethod::post)
        .json(body);
}
