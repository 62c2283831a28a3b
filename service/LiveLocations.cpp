#include "LiveLocations.h"

#include "Areas.h"
#include "Service.h"

namespace service {

QString LiveLocations::share(const Chat& chat, const QString& account, const Place& place,
                             std::chrono::milliseconds span) {
    std::vector<QString> former;
    for (const auto& [id, share] : world.locations)
        if (share.chat == chat.id && share.account == account)
            former.push_back(id);
    for (const auto& id : former)
        end(id);
    const auto& share = world.locations.add({.id = newId(),
                                             .chat = chat.id,
                                             .account = account,
                                             .latitude = place.latitude,
                                             .longitude = place.longitude,
                                             .accuracy = place.accuracy,
                                             .taken = world.stamp(),
                                             .expires = world.stamp(span)});
    notifyMembers("live_location.updated", share);
    return share.id;
}

void LiveLocations::move(const QString& id, const Place& place) {
    auto& share = world.locations.edit(id);
    share.latitude = place.latitude;
    share.longitude = place.longitude;
    share.accuracy = place.accuracy;
    share.taken = world.stamp();
    notifyMembers("live_location.updated", share);
}

void LiveLocations::end(const QString& id) {
    const auto share = *world.locations.find(id);
    world.locations.remove(id);
    notifyMembers("live_location.ended", share);
}

QJsonArray LiveLocations::shares(const Chat& chat) const {
    QJsonArray shares;
    for (const auto& [id, share] : world.locations) {
        const auto left = world.now().secsTo(QDateTime::fromString(share.expires, Qt::ISODateWithMs));
        if (share.chat != chat.id || left <= 0 || !chat.member(share.account))
            continue;
        QJsonObject position{{"user_id", share.account},   {"share_id", id},
                             {"latitude", share.latitude}, {"longitude", share.longitude},
                             {"taken_at", share.taken},    {"expires_in_seconds", left}};
        if (share.accuracy)
            position["horizontal_accuracy_meters"] = *share.accuracy;
        shares.append(position);
    }
    return shares;
}

void LiveLocations::notifyMembers(const QString& event, const LocationShare& share) {
    if (const auto* chat = world.chats.find(share.chat))
        hub.notifyChat(*chat, event, {{"user_id", share.account}, {"share_id", share.id}}, {}, true);
}

void serveLiveLocations(Service& service) {
    service.api.route("GET", "/conversations/{id}/live-location", [&](const Call& call) {
        return QJsonObject{{"shares", service.locations.shares(service.chats.chat(call))}};
    });
}

} // namespace service
