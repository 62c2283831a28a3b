#pragma once

#include "AsyncAction.h"
#include "Conversation.h"
#include "GroupAction.h"
#include "ViewModel.h"

/// The permissions in a group. Each change is sent immediately, and the properties show the values of the
/// service.
class GroupPermissionsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Set only once.
    OBSERVED(Conversation*, conversation)
    /// The user may change the permissions.
    DERIVED(bool, available)
    DERIVED(bool, onlyAdminsSend)
    DERIVED(bool, onlyAdminsAdd)
    /// Only possible if people can join without an approval.
    DERIVED(bool, canChangeAdding)
    DERIVED(bool, onlyAdminsMentionAll)
    /// The index in `policies`, or -1.
    DERIVED(int, policy)
    ASYNC_ACTION(changing)
    Q_PROPERTY(QStringList policies READ policies CONSTANT)

public:
    static QStringList policies();
    Q_INVOKABLE void setOnlyAdminsSend(bool only) { apply(GroupAction::sending(only)); }
    Q_INVOKABLE void setOnlyAdminsAdd(bool only) { apply(GroupAction::adding(only)); }
    Q_INVOKABLE void setOnlyAdminsMentionAll(bool only) { apply(GroupAction::everyone(!only)); }
    Q_INVOKABLE void setPolicy(int index);

protected:
    void begin() override;

private:
    void apply(const GroupAction& action);

    TaskScope scope;
};
