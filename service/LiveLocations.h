#pragma once

#include "Hub.h"

namespace service {

/// The locations that people share with a chat.
class LiveLocations {
public:
    struct Place {
        double latitude = 0;
        double longitude = 0;
        /// In metres.
        std::optional<double> accuracy;
    };

    LiveLocations(World& world, Hub& hub)
        : world(world)
        , hub(hub) {}

    /// Replaces the location that the person has shared in this chat before. Returns the share's id, for a
    /// message's "live_location".
    QString share(const Chat& chat, const QString& account, const Place& place,
                  std::chrono::milliseconds span);
    void move(const QString& share, const Place& place);
    void end(const QString& share);
    /// The locations that members of the chat can see now.
    QJsonArray shares(const Chat& chat) const;

private:
    void notifyMembers(const QString& event, const LocationShare& share);

    World& world;
    Hub& hub;
};

} // namespace service
