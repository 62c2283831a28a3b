#include "ComputerStatus.h"

#include <QJsonArray>

namespace {

std::optional<QString> text(const QJsonValue& value) {
    return value.isString() ? std::optional(value.toString()) : std::nullopt;
}

} // namespace

bool VynConnection::matches(const QJsonObject& agent) const {
    const auto metadata = agent["metadata"].toObject();
    const auto status = agent["status"].toString();
    return !metadata.isEmpty() && agent["is_sandbox"] != QJsonValue(true) &&
           metadata["is_sandbox"] != QJsonValue(true) && (status == u"idle" || status == u"busy") &&
           text(metadata["assistant_id"]) == setup && text(metadata["machine_id"]) == machine &&
           text(metadata["primary_conversation_id"]) == chat && text(metadata["agent_name"]) == name;
}

bool VynConnection::connected(const QJsonArray& agents) const {
    return std::ranges::any_of(agents, [this](const auto& agent) { return matches(agent.toObject()); });
}

ComputerStatus::ComputerStatus(const VynConnection& connection, const QJsonArray& agents) {
    std::vector<QJsonObject> matching;
    for (const auto& agent : agents)
        if (connection.matches(agent.toObject()))
            matching.push_back(agent.toObject());
    online = !matching.empty();
    if (matching.size() != 1 || matching.front()["client_id"].toString().isEmpty())
        return;
    const auto metadata = matching.front()["metadata"].toObject();
    client = matching.front()["client_id"].toString();
    hostname = text(metadata["hostname"]);
    runtime = RuntimeSnapshot(metadata);
}

bool ComputerStatus::permits(VynRuntime engine) const {
    if (!client || !runtime || !runtime->current || runtime->current == engine)
        return false;
    const auto known = runtime->readiness.find(engine);
    return known == runtime->readiness.end() || known->second == RuntimeSnapshot::Readiness::ready ||
           known->second == RuntimeSnapshot::Readiness::unknown;
}
