#include "ComputerStatus.h"

#include <QJsonArray>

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
    if (metadata["hostname"].isString())
        hostname = metadata["hostname"].toString();
    runtime = RuntimeSnapshot(metadata);
}

bool ComputerStatus::permits(VynRuntime engine) const {
    return client && runtime && runtime->current && runtime->current != engine &&
           RuntimeSnapshot::isAvailable(runtime->readinessOf(engine));
}
