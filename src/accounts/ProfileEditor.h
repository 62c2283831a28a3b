#pragma once

#include "Attempt.h"
#include "PersonalProfile.h"

#include <QtQml/qqmlregistration.h>

/// The texts of a profile, of which one at a time is edited.
class ProfileEditor : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Whoever shows a profile has its editor.")

public:
    enum Field {
        None = -1,
        Name = ProfileField::name,
        Username = ProfileField::username,
        Bio = ProfileField::bio,
        Tickle = ProfileField::tickle
    };
    Q_ENUM(Field)

    // The personal profile, once it is known
    DERIVED(bool, loaded)
    DERIVED(QString, bio)
    DERIVED(QString, tickleText)
    DERIVED(QString, loadFailure)

    DERIVED(Field, editing)
    OBSERVED(QString, draft)
    /// Something else than before would be sent.
    DERIVED(bool, hasChange)
    /// What is wrong with the draft, or else why the last try to save it failed.
    DERIVED(QString, problem)
    DERIVED(bool, valid)
    /// Of the draft, as its limit counts it.
    DERIVED(int, length)
    ATTEMPT(saving)

public:
    ProfileEditor();

    using Store = std::function<Task<>(ProfileField::Field field, QString text)>;

    Q_INVOKABLE void start(Field field, const QString& value);
    Q_INVOKABLE void cancelEdit();
    void load(const Session& session);
    /// Gives the draft to whoever stores it. The edit ends when that has worked.
    void save(Store store);
    void take(const PersonalProfile& profile);

private:
    Task<> read(Session session);

    ObservedValue<QString> original;
    QPropertyNotifier draftChange;
    TaskScope scope;
};
