#pragma once

#include "Answer.h"
#include "Chat.h"
#include "Observed.h"
#include "Session.h"

#include <map>
#include <set>

struct ChatDetails;

/// A member whose picture is part of a group's.
struct GroupTile {
    QString id;
    QString name;
    /// Empty for a member without a picture.
    QString url;
    bool operator==(const GroupTile&) const = default;
};
BOOST_DESCRIBE_STRUCT(GroupTile, (), (id, name, url))

/// Whose pictures stand for the groups of an account that have none of their own. Views of the same group
/// share one request.
class GroupAvatars : public SessionPart {
public:
    using Tiles = std::vector<GroupTile>;

    explicit GroupAvatars(Session session);

    /// Empty until all of them are known.
    Tiles tiles(const Chat& chat);
    void update(const Chat& chat, const ChatDetails& details);
    /// For a view that shows the group. Nothing is asked for while a list runs past: only what a view still
    /// wants once nobody has wanted anything new for a moment. None ends the wish.
    void want(const QObject* view, const std::optional<Chat>& chat);
    /// Asks the service when it has to. A group that it knows nothing of is asked for again the next time.
    void load(const Chat& chat);
    /// What an earlier run knew is there.
    Answer<std::monostate> restored;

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

    /// By the group: who shows one need not look again when another one changes.
    std::map<QString, QProperty<Tiles>> groups;
    /// The service has told of them in this run.
    std::set<QString> confirmed;
    std::map<QString, Request> pending;
    bool isSaved = true;
    std::map<const QObject*, Chat> wanted;
    /// Somebody has wanted something new.
    bool isRestless = false;
    RunningTask calm;
};
