#pragma once

#include "Hub.h"

namespace service {

/// What has happened to somebody while they looked elsewhere.
class Notices {
public:
    Notices(World& world, Hub& hub)
        : world(world)
        , hub(hub) {}

    /// Takes the place of an earlier one about the same.
    void add(Notice notice);
    /// Somebody did something to this account: "friend_request", "friend_accept", "post_like" and so on.
    void report(const QString& account, const QString& actor, const QString& interaction,
                const QString& subject);
    void remove(const QString& account, const QString& subject);
    /// Nothing is left to do about it.
    void settle(const QString& account, const QString& source, const QString& subject);

    /// Newest first.
    std::vector<const Notice*> of(const QString& account) const;
    NoticeState state(const QString& account) const;
    /// Tells all devices of the account to read them again.
    NoticeState changed(const QString& account, const QString& action = {});

private:
    NoticeState count(const QString& account, const QString& action = {});

    World& world;
    Hub& hub;
};

} // namespace service
