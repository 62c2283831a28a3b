#pragma once

#include "ContactsStore.h"
#include "ViewModel.h"

#include <QVariant>

/// What the account keeps for the contact who is chosen in the directory.
class ContactPermissionsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(ContactsStore*, directory)
    /// There is something to show, and to change.
    DERIVED(bool, available)
    /// Agents are told nothing by the user's own agent.
    DERIVED(bool, hasLevel)
    DERIVED(int, level)
    DERIVED(QString, levelDetail)
    /// Where each switch stands, in the order of `settings`.
    DERIVED(QVariantList, values)

    Q_PROPERTY(QStringList levels READ levels CONSTANT)
    Q_PROPERTY(QStringList levelDetails READ levelDetails CONSTANT)
    Q_PROPERTY(QStringList settings READ settings CONSTANT)
public:
    static QStringList levels();
    static QStringList levelDetails();
    static QStringList settings();

    Q_INVOKABLE void retry();
    Q_INVOKABLE void chooseLevel(int level);
    Q_INVOKABLE void turn(int setting, bool on);

protected:
    void begin() override;

private:
    std::optional<ContactPreferences> preferences() const;

    TaskScope scope;
};
