#include "CloudWorkers.h"

#include "IdText.h"
#include "VynProfile.h"

#include <algorithm>

std::optional<QString> CloudWorkers::runtime(const QString& client, const QUuid& sandbox,
                                             const VynIdentity& vyn, const QString& owner) const {
    if (client.isEmpty() || userId != owner ||
        std::ranges::count(managedCliClients, client, &Worker::clientId) != 1)
        return std::nullopt;
    const auto& worker = *std::ranges::find(managedCliClients, client, &Worker::clientId);
    const auto& [assistant, chat, place, engine] = worker.metadata;
    const bool isMeant = (worker.status == u"idle" || worker.status == u"busy") && worker.isSandbox &&
                         place && isID(*place) && QUuid(*place) == sandbox && assistant == vyn.id &&
                         chat == vyn.chat;
    return isMeant ? engine : std::nullopt;
}
