#pragma once

#include "AsyncAction.h"
#include "PersonalProfile.h"

#include <QtQml/qqmlregistration.h>

/// Edits the texts of a profile, one at a time.
class ProfileEditor : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Provided by the models of profiles.")

public:
    enum Field {
        None = -1,
        Name = ProfileField::name,
        Username = ProfileField::username,
        Bio = ProfileField::bio,
        Tickle = ProfileField::tickle
    };
    Q_ENUM(Field)

    // The personal profile, after it has been loaded
    DERIVED(bool, loaded)
    DERIVED(QString, bio)
    DERIVED(QString, tickleText)
    DERIVED(QString, loadFailure)

    DERIVED(Field, editing)
    OBSERVED(QString, draft)
    /// Whether saving would change anything.
    DERIVED(bool, hasChange)
    /// Why the draft is invalid, or why it couldn't be saved.
    DERIVED(QString, problem)
    DERIVED(bool, valid)
    /// The length of the draft. See `ProfileField::length`.
    DERIVED(int, length)
    ASYNC_ACTION(saving)

public:
    ProfileEditor();

    using Store = std::function<Task<>(ProfileField::Field field, QString text)>;

    Q_INVOKABLE void start(Field field, const QString& value);
    Q_INVOKABLE void cancelEdit();
    void load(const Session& session);
    /// Passes the draft to `store`. Editing ends when that has succeeded.
    void save(Store store);
    void setProfile(const PersonalProfile& profile);

private:
    Task<> read(Session session);

    ObservedValue<QString> original;
    TaskScope scope;
};
