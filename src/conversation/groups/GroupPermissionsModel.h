#pragma once

#include "Attempt.h"
#include "Conversation.h"
#include "GroupAction.h"
#include "ViewModel.h"

/// Who may do what in a group. Each choice is sent at once; what is shown is what the service holds.
class GroupPermissionsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // It stays as it is.
    OBSERVED(Conversation*, room)
    /// There is something that the user can change.
    DERIVED(bool, available)
    DERIVED(bool, onlyAdminsSend)
    DERIVED(bool, onlyAdminsAdd)
    /// While others join by themselves.
    DERIVED(bool, canChangeAdding)
    DERIVED(bool, onlyAdminsMentionAll)
    /// The place in `policies`, -1 for none.
    DERIVED(int, policy)
    ATTEMPT(changing)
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
