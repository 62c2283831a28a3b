#pragma once

#include "Hub.h"

namespace service {

/// Where people are, as they show it to a chat.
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

    /// In place of what they showed there before. Returns the share's id, for a message's "live_location".
    QString share(const Chat& chat, const QString& account, const Place& place,
                  std::chrono::milliseconds span);
    void move(const QString& share, const Place& place);
    void end(const QString& share);
    /// What a member of the chat may see now.
    QJsonArray shares(const Chat& chat) const;

private:
    void tell(const QString& event, const LocationShare& share);

    World& world;
    Hub& hub;
};

} // namespace service
