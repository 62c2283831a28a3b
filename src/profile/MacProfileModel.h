#pragma once

#include "AppStateViewModel.h"
#include "ProfileEditor.h"

#include <QQmlParserStatus>

class ProfilePhotoModel;

/// The signed-in account, as its owner sees and changes it.
class MacProfileModel : public QObject, public QQmlParserStatus {
    Q_OBJECT
    Q_INTERFACES(QQmlParserStatus)
    QML_ELEMENT
    // It stays as it is.
    OBSERVED(AppStateViewModel*, app)
    Q_PROPERTY(ProfileEditor* editor READ editor CONSTANT)
    DERIVED(QString, id)
    DERIVED(QString, label)
    DERIVED(QString, name)
    DERIVED(QString, username)
    DERIVED(QString, photo)
    DERIVED(QString, email)
    /// Also where nobody knows.
    DERIVED(bool, hasPassword)
    DERIVED(bool, isVyn)
    /// Nothing can be changed or closed now.
    DERIVED(bool, busy)
    /// Why the password was not changed.
    DERIVED(QString, passwordError)

public:
    MacProfileModel();

    ProfileEditor* editor() { return &texts; }

    Q_INVOKABLE void load();
    Q_INVOKABLE void save();
    Q_INVOKABLE void upload(ProfilePhotoModel* photo) const;
    Q_INVOKABLE void changePassword(const QString& current, const QString& fresh);
    Q_INVOKABLE void forgetPasswordError() { passwordError = QString(); }
    /// Unless another account has become the active one.
    Q_INVOKABLE void signOut() const;

Q_SIGNALS:
    void passwordChanged();

protected:
    void classBegin() override {}
    void componentComplete() override;

private:
    Task<> store(ProfileField::Field field, QString text);
    Task<> replacePassword(QString current, QString fresh);

    std::optional<MacSession> session;
    ObservedValue<Account> account;
    ProfileEditor texts;
    TaskScope scope;
};
