#pragma once

#include "Chats.h"
#include "Contacts.h"

namespace service {

/// Manages the members of groups, their rights and invitations. Notifies the members of each change.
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

    /// Whether `by` can add this account without an invitation: a contact, a contact's agent, or an own
    /// agent.
    bool isAddedAtOnce(const QString& account, const QString& by) const;
    Admission admit(const Chat& chat, const std::vector<QString>& accounts, const QString& by);
    void join(const Chat& chat, const QString& account, const QString& event, const QString& text);
    void remove(const Chat& chat, const QString& account, const QString& by);
    void invite(const Chat& chat, const QString& account, const QString& by);
    /// Returns whether the account is a member now. Otherwise, an admin has to approve it first.
    bool enter(const Chat& chat, const QString& account, bool requiresApproval);
    /// `status` is "approved" or "rejected".
    void close(const JoinRequest& request, const QString& status);

    /// Changes the group and notifies its members. Adds a line about the event to the chat, unless its text
    /// is empty.
    void change(const Chat& chat, const QString& by, const Chats::Event& event,
                const std::function<void(Chat&)>& change);
    void transferOwnership(const Chat& chat, const QString& newOwner);

    /// Called when a member is offered the ownership of a group.
    std::function<void(const Chat& chat)> onOffered;

private:
    const JoinRequest* openRequest(const Chat& chat, const QString& account) const;
    /// Notifies the admins of a new request, which they would otherwise only find in the group's info.
    void announce(const JoinRequest& request);

    World& world;
    Hub& hub;
    Chats& chats;
    Contacts& contacts;
    Notices& notices;
};

} // namespace service
