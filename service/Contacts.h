#pragma once

#include "Notices.h"

namespace service {

/// Manages contacts, contact requests, blocked people, and the settings for being found by others. Sends an
/// event to all accounts that a change affects.
class Contacts {
public:
    Contacts(World& world, Hub& hub, Notices& notices)
        : world(world)
        , hub(hub)
        , notices(notices) {}

    /// The stored relation, or a new one if there is none.
    Relation relation(const QString& account, const QString& other) const;
    bool areContacts(const QString& account, const QString& other) const;
    /// Whether one of the two has blocked the other.
    bool isBlocked(const QString& account, const QString& other) const;
    /// The status of `other` for this account, such as "connected" or "blocked"; empty between strangers.
    std::optional<QString> status(const QString& account, const QString& other) const;
    /// The accounts for which this account has set the flag, sorted by name.
    std::vector<const Account*> related(const QString& account, bool Relation::* way) const;
    bool isFoundBy(const Account& account, const QString& viewer) const;
    Discovery discovery(const Account& account) const;

    void change(const QString& account, const QString& other, const std::function<void(Relation&)>& change);
    /// Notifies all devices of this account, or of an agent's owner, that something about `other` has
    /// changed, such as a request, a setting or a note.
    void notifyAccount(const QString& account, const QString& event, const QString& other) const;
    void connect(const QString& account, const QString& other);
    /// Also resets what both accounts have set for each other, and deletes their open requests.
    void disconnect(const QString& account, const QString& other);
    void block(const QString& account, const QString& other, bool blocked);

    /// Creates a contact request, or returns the open one. The request is approved immediately if both
    /// accounts have the same owner, if the other account has also asked, or if an agent may accept requests
    /// from its owner's contacts.
    const ContactRequest& ask(const QString& source, const QString& target,
                              const std::optional<QString>& introducedBy = {});
    /// `state` is "approved", "declined" or "withdrawn".
    void close(const ContactRequest& request, const QString& state);
    const ContactRequest* openRequest(const QString& source, const QString& target) const;
    /// Returns the open requests, the newest first.
    std::vector<const ContactRequest*>
    requests(const std::function<bool(const ContactRequest&)>& isWanted) const;

    /// The person who decides for this account: an agent's owner, or the person itself.
    QString responsibleAccount(const QString& account) const;

    /// Called for each new request that needs an answer.
    std::function<void(const ContactRequest& request)> onAsked;

private:
    void announce(const ContactRequest& request);
    bool isAcceptedByAgent(const QString& source, const QString& target) const;
    void dropRequests(const QString& account, const QString& other);

    World& world;
    Hub& hub;
    Notices& notices;
};

} // namespace service
