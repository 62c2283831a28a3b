#pragma once

#include "CoalescedReload.h"
#include "Conversation.h"
#include "GroupJoinRequest.h"
#include "ProfileSubject.h"
#include "RowModel.h"
#include "ViewModel.h"

/// The pending requests to join a group, for its admins.
class JoinRequestsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString requestId;
        QString name;
        QString username;
        QString url;
        bool showsVynBadge = false;
        QString note;
        ProfileSubject subject;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::requestId>;

    // Set only once.
    OBSERVED(Conversation*, conversation)
    /// The requests are reloaded when the window becomes active.
    OBSERVED(bool, windowActive)
    ROWS(Rows, rows)
    /// The user is an admin of the group. False while the group's details are missing.
    DERIVED(bool, managed)
    /// The view has requested a load. Not set while the list is updated after an event.
    DERIVED(bool, loading)
    /// A request is being reviewed, and nothing else can be done.
    DERIVED(bool, busy)
    /// The error message, or empty.
    DERIVED(QString, failure)

    Q_INVOKABLE void load();
    Q_INVOKABLE void review(const QString& request, bool approve);

protected:
    void begin() override;

private:
    void update();
    Task<> reload();
    Task<> fetch();
    Task<> decide(GroupJoinRequest request, bool approve);
    Task<bool> confirm(const GroupJoinRequest& request, bool approve);
    void show(std::vector<GroupJoinRequest> list);

    std::vector<GroupJoinRequest> requests;
    CoalescedReload reloads{[this] { return fetch(); }};
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(JoinRequestsModel::Row, (),
                      (requestId, name, username, url, showsVynBadge, note, subject))
