#pragma once

#include "Chats.h"
#include "Contacts.h"

namespace service {

/// Who belongs to a group, who may change it, and how others get in. The members are told of each change.
class Groups {
public:
    struct Admission {
        std::vector<QString> added;
        std::vector<QString> invited;
    };

    Groups(World& world, Hub& hub, Chats& chats, Contacts& contacts, Notices& notices)
        : world(world)
        , hub(hub)
        , chats(chats)
        , contacts(contacts)
        , notices(notices) {}

    static bool manages(const Chat& chat, const QString& account);
    static bool mayAdd(const Chat& chat, const QString& account);

    /// Contacts and one's own agents can be added, all others are invited.
    bool isAddedAtOnce(const QString& account, const QString& by) const;
    Admission admit(const Chat& chat, const std::vector<QString>& accounts, const QString& by);
    void join(const Chat& chat, const QString& account, const QString& event, const QString& text);
    void remove(const Chat& chat, const QString& account, const QString& by);
    void invite(const Chat& chat, const QString& account, const QString& by);
    /// True when the account is a member now; false when an admin is asked first.
    bool enter(const Chat& chat, const QString& account, bool requiresApproval);
    /// "approved" or "rejected"
    void close(const JoinRequest& request, const QString& status);

    /// Any change to the group itself. The event tells of it in the chat, unless it has no text.
    void change(const Chat& chat, const QString& by, const Chats::Event& event,
                const std::function<void(Chat&)>& change);
    void give(const Chat& chat, const QString& newOwner);

    /// Called when somebody is asked to own a group.
    std::function<void(const Chat& chat)> onOffered;

private:
    const JoinRequest* openRequest(const Chat& chat, const QString& account) const;
    /// Nothing else tells those who decide that somebody waits.
    void announce(const JoinRequest& request);

    World& world;
    Hub& hub;
    Chats& chats;
    Contacts& contacts;
    Notices& notices;
};

} // namespace service
