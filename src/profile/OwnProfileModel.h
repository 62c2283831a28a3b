#pragma once

#include "AppStateViewModel.h"
#include "ChatStore.h"
#include "ProfileEditor.h"
#include "ViewModel.h"

class ProfilePhotoModel;

/// The signed-in account, as its owner sees and changes it.
class OwnProfileModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // Set once.
    OBSERVED(AppStateViewModel*, app)
    Q_PROPERTY(ProfileEditor* editor READ editor CONSTANT)
    DERIVED(ChatStore*, chats)
    DERIVED(QString, id)
    DERIVED(QString, label)
    DERIVED(QString, name)
    DERIVED(QString, username)
    DERIVED(QString, photo)
    DERIVED(QString, email)
    /// Also true if it isn't known.
    DERIVED(bool, hasPassword)
    DERIVED(bool, isVyn)
    /// A change is being saved, so nothing can be changed or closed.
    DERIVED(bool, busy)
    ASYNC_ACTION(changingPassword)

public:
    OwnProfileModel();

    ProfileEditor* editor() { return &texts; }

    Q_INVOKABLE void load();
    Q_INVOKABLE void save();
    Q_INVOKABLE void upload(ProfilePhotoModel* photo) const;
    Q_INVOKABLE void changePassword(const QString& current, const QString& fresh);
    /// Does nothing if another account has become the active one.
    Q_INVOKABLE void signOut() const;

Q_SIGNALS:
    void passwordChanged();

protected:
    void begin() override;

private:
    Task<> store(ProfileField::Field field, QString text);

    std::optional<Session> session;
    ObservedValue<Account> account;
    ProfileEditor texts;
    TaskScope scope;
};
