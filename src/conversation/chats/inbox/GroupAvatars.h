#pragma once

#include "Chat.h"
#include "Clock.h"
#include "Observed.h"
#include "Session.h"
#include "SharedPromise.h"

#include <map>
#include <set>

struct ChatDetails;

/// A member whose picture is part of a group's picture.
struct GroupTile {
    QString id;
    QString name;
    /// Empty if the member has no picture.
    QString url;
    bool operator==(const GroupTile&) const = default;
};
BOOST_DESCRIBE_STRUCT(GroupTile, (), (id, name, url))

/// The members whose pictures are combined for groups without a picture of their own. Views of the same group
/// share a request.
class GroupAvatars : public SessionPart {
public:
    using Tiles = std::vector<GroupTile>;

    explicit GroupAvatars(Session session);

    /// Empty until all of the members are known.
    Tiles tiles(const Chat& chat);
    void update(const Chat& chat, const ChatDetails& details);
    /// Called by a view that shows the group. Requests are only sent once no view has called this for a
    /// moment, or if the view still shows the same group after a longer time, so not while scrolling. Without
    /// a chat, the view is removed.
    void requestAvatar(const QObject* view, const std::optional<Chat>& chat);
    /// Sends a request if necessary. If it fails, the next call tries again.
    void load(const Chat& chat);
    /// Resolved when the stored data has been loaded.
    SharedPromise<std::monostate> restored;

private:
    using Known = std::map<QString, Tiles>;
    struct Request {
        QStringList ids;
        RunningTask task;
    };

    Task<> restore();
    Task<> loadWhenCalm();
    Task<> fetch(Chat chat);
    void save();

    /// One property for each group, so that views of other groups aren't updated.
    std::map<QString, QProperty<Tiles>> groups;
    /// Groups whose members the service has sent in this run.
    std::set<QString> confirmed;
    std::map<QString, Request> pending;
    bool isSaved = true;
    struct Wanted {
        Chat chat;
        Clock::time_point since;
    };
    std::map<const QObject*, Wanted> wanted;
    /// A view has requested another group during the current delay.
    bool isRestless = false;
    RunningTask requestDelay;
};
