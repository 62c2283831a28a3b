#pragma once

#include "Observed.h"
#include "Session.h"

#include <QUuid>

struct Chat;

/// Makes groups. What is asked of the service lies on the disk until the group is there: after a crash or a
/// lost answer it can be asked again, without making a second one.
class GroupCreation : public SessionPart {
    Q_OBJECT
public:
    struct Request {
        /// The service knows a repeated one again by it.
        QUuid id;
        /// Without the user.
        QStringList members;
        /// Can be empty.
        QString title;
        /// Of those in the group, for the user.
        QStringList names;
        bool operator==(const Request&) const = default;
        BOOST_DESCRIBE_CLASS(Request, (), (id, members, title, names), (), ())
    };
    /// What lies on the disk. Without a request it can't be read.
    struct Pending {
        std::optional<Request> request;
        bool operator==(const Pending&) const = default;
    };
    struct Result {
        QString id;
        QString type;
        std::optional<QStringList> invitedUserIds;
        BOOST_DESCRIBE_CLASS(Result, (), (id, type, invitedUserIds), (), ())
    };

    explicit GroupCreation(Session session);

    ObservedValue<std::optional<Pending>> pending;
    ObservedValue<bool> working;

    void reload();
    /// Makes the group and shows it, also when the page with the button has closed. A retry takes the request
    /// that lies on the disk.
    Task<> create(Request request, bool retry);
    /// Makes the group. Its request stays on the disk until it is discarded.
    Task<Result> submit(Request request, bool retry);
    /// Throws when something else lies there by now.
    void discard(const Pending& known);

private:
    void check(const Request& request, bool retry);
    void save(const Request& request);
    void forgetRefused(int status, bool retry);
    Task<> open(Request request, bool retry);

    const QString file;
};
