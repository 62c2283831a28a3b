#pragma once

#include "Hub.h"

namespace service {

/// The entries in the notification inbox of each account.
class Notices {
public:
    Notices(World& world, Hub& hub)
        : world(world)
        , hub(hub) {}

    /// Replaces an earlier notice about the same subject.
    void add(Notice notice);
    /// Adds a notice about somebody's interaction with this account, such as "friend_request" or "post_like".
    void report(const QString& account, const QString& actor, const QString& interaction,
                const QString& subject);
    void remove(const QString& account, const QString& subject);
    /// Marks a notice as read, because its subject needs no more attention.
    void markRead(const QString& account, const QString& source, const QString& subject);

    /// Newest first.
    std::vector<const Notice*> of(const QString& account) const;
    NoticeState state(const QString& account) const;
    /// Makes all devices of the account reload the notices.
    NoticeState changed(const QString& account, const QString& action = {});

private:
    NoticeState count(const QString& account, const QString& action = {});

    World& world;
    Hub& hub;
};

} // namespace service
