#include "VynConnection.h"

#include "VynProfile.h"

#include <QJsonObject>

namespace {

std::optional<VynConnection> connectionTo(const std::optional<VynProfile::Settings::Target>& target,
                                          const VynProfile& profile) {
    if (!target || target->kind != u"local" || target->agentName.value_or(QString()).isEmpty() ||
        target->machineId.value_or(QString()).isEmpty() || !target->conversationId ||
        target->conversationId != profile.conversationId)
        return std::nullopt;
    return VynConnection{.name = *target->agentName,
                         .machine = *target->machineId,
                         .chat = *target->conversationId,
                         .setup = profile.id};
}

/// Returns nothing if the value isn't a string.
std::optional<QString> text(const QJsonValue& value) {
    return value.isString() ? std::optional(value.toString()) : std::nullopt;
}

} // namespace

std::optional<VynConnection> VynConnection::current(const VynProfile& profile) {
    return connectionTo(profile.settings.runtimeTarget, profile);
}

std::optional<VynConnection> VynConnection::previous(const VynProfile& profile) {
    return connectionTo(profile.settings.leftRuntimeTarget, profile);
}

bool VynConnection::matches(const QJsonObject& agent) const {
    const auto metadata = agent["metadata"].toObject();
    const auto status = agent["status"].toString();
    return !metadata.isEmpty() && agent["is_sandbox"] != QJsonValue(true) &&
           metadata["is_sandbox"] != QJsonValue(true) && (status == u"idle" || status == u"busy") &&
           text(metadata["assistant_id"]) == setup && text(metadata["machine_id"]) == machine &&
           text(metadata["primary_conversation_id"]) == chat && text(metadata["agent_name"]) == name;
}
