#pragma once

#include "Answer.h"
#include "Conversation.h"
#include "GroupJoinRequest.h"
#include "ProfileSubject.h"
#include "RowModel.h"
#include "ViewModel.h"

/// Those who wait to be let into a group, for the people who run it.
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

    // It stays as it is.
    OBSERVED(Conversation*, room)
    /// A window that comes back to the front brings what is new.
    OBSERVED(bool, windowActive)
    ROWS(Rows, rows)
    /// The user runs the group, as far as is known now.
    DERIVED(bool, managed)
    DERIVED(bool, loading)
    /// One is being decided: nothing else can begin.
    DERIVED(bool, busy)
    /// What has not worked; empty for nothing.
    DERIVED(QString, failure)

    Q_INVOKABLE void load();
    Q_INVOKABLE void review(const QString& request, bool approve);

protected:
    void begin() override;

private:
    Task<std::monostate> reload();
    Task<> fetch();
    Task<> decide(GroupJoinRequest request, bool approve);
    Task<bool> confirm(const GroupJoinRequest& request, bool approve);
    void show(std::vector<GroupJoinRequest> list);

    std::vector<GroupJoinRequest> requests;
    std::vector<QPropertyNotifier> changes;
    SharedTask<std::monostate> reading;
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(JoinRequestsModel::Row, (),
                      (requestId, name, username, url, showsVynBadge, note, subject))
