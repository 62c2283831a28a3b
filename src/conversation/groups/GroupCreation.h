#pragma once

#include "Observed.h"
#include "Session.h"

#include <QUuid>

struct Chat;

/// Creates groups. The request is stored on the disk until the group exists. After a crash or a lost
/// response, it can be sent again without creating a second group.
class GroupCreation : public SessionPart {
    Q_OBJECT
public:
    struct Request {
        /// Identifies the request, so that the service recognizes a repeated one.
        QUuid id;
        /// The other members, without the user.
        QStringList members;
        /// Can be empty.
        QString title;
        /// The names of the members, to be shown to the user.
        QStringList names;
        bool operator==(const Request&) const = default;
        BOOST_DESCRIBE_CLASS(Request, (), (id, members, title, names), (), ())
    };
    /// The request on the disk. Empty if the file can't be read.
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
    /// Creates the group and opens it, even if the page with the button has been closed. A retry sends the
    /// stored request again.
    Task<> create(Request request, bool retry);
    /// Creates the group. The request stays on the disk until it is discarded.
    Task<Result> submit(Request request, bool retry);
    /// Throws if the stored request has changed in the meantime.
    void discard(const Pending& known);

private:
    void check(const Request& request, bool retry);
    void save(const Request& request);
    void forgetRefused(int status, bool retry);
    Task<> open(Request request, bool retry);

    const QString file;
};
