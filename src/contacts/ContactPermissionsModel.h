#pragma once

#include "ContactsStore.h"
#include "ViewModel.h"

#include <QVariant>

/// The permissions of the contact who is selected in the directory.
class ContactPermissionsModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(ContactsStore*, directory)
    /// The permissions are loaded and can be changed.
    DERIVED(bool, available)
    /// Only people have a level, because the user's agent tells nothing to other agents.
    DERIVED(bool, hasLevel)
    DERIVED(int, level)
    DERIVED(QString, levelDetail)
    /// Whether each switch is on, in the order of `settings`.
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
    Q_INVOKABLE void changeSetting(int setting, bool on);

protected:
    void begin() override;

private:
    std::optional<ContactPreferences> preferences() const;

    TaskScope scope;
};
