#pragma once

#include "Notices.h"

namespace service {

/// Who knows whom, who may find whom, and who asks for what. Everybody concerned is told of changes.
class Contacts {
public:
    Contacts(World& world, Hub& hub, Notices& notices)
        : world(world)
        , hub(hub)
        , notices(notices) {}

    /// As it is kept, or that of two who have nothing to do with each other.
    Relation relation(const QString& account, const QString& other) const;
    bool areContacts(const QString& account, const QString& other) const;
    /// Whether one of the two has blocked the other.
    bool isBlocked(const QString& account, const QString& other) const;
    /// How `other` looks to this account; none for two strangers.
    std::optional<QString> status(const QString& account, const QString& other) const;
    /// The accounts to which this one stands in that way, by name.
    std::vector<const Account*> related(const QString& account, bool Relation::* way) const;
    bool isFoundBy(const Account& account, const QString& viewer) const;
    Discovery discovery(const Account& account) const;

    void change(const QString& account, const QString& other, const std::function<void(Relation&)>& change);
    /// All devices of whoever decides for this account learn that something about the other is new: a
    /// request, or what they chose and noted for themselves.
    void tell(const QString& account, const QString& event, const QString& other) const;
    void connect(const QString& account, const QString& other);
    /// Clears what both had chosen for each other, and what they still asked.
    void disconnect(const QString& account, const QString& other);
    void block(const QString& account, const QString& other, bool blocked);

    /// The open one there is, or a new one, which may be approved at once: among the agents of one owner,
    /// when the other one has asked, too, and by agents that look after their requests.
    const ContactRequest& ask(const QString& source, const QString& target,
                              const std::optional<QString>& introducedBy = {});
    /// "approved", "declined" or "withdrawn"
    void close(const ContactRequest& request, const QString& state);
    const ContactRequest* openRequest(const QString& source, const QString& target) const;
    /// The open ones, newest first.
    std::vector<const ContactRequest*>
    requests(const std::function<bool(const ContactRequest&)>& isWanted) const;

    /// The person who decides for this account: an agent's owner, or the person itself.
    QString decider(const QString& account) const;

    /// Called with each request that waits for an answer.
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
