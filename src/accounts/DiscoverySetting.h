#pragma once

#include "Observed.h"
#include "Session.h"

#include <QStringList>
#include <QtQml/qqmlregistration.h>

/// Who finds the signed-in person, by their profile or by their phone number. An agent has no such choice.
class DiscoverySetting : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the account's privacy.")
public:
    enum class Field { profile, number };
    enum class Audience { nobody, everyone, contacts };

    Q_PROPERTY(QString title READ title CONSTANT)
    Q_PROPERTY(QStringList choices READ choices CONSTANT)
    /// Which of the choices holds; -1 while that is not known.
    DERIVED(int, choice)
    DERIVED(bool, saving)
    /// It is not sure that the service has what was chosen last.
    DERIVED(bool, failed)

public:
    DiscoverySetting(Field field, Session session);

    const Field field;
    /// None until the service has told it, and while it is changed.
    ObservedValue<std::optional<Audience>> value;

    QString title() const;
    /// What each audience is called.
    QStringList choices() const;

    /// Never fails: see `failed`.
    Task<> refresh() { return request({}); }
    Task<> save(Audience audience);

    // The same from views, where nobody waits for the end.
    Q_INVOKABLE void startRefresh() { scope.start(refresh()); }
    Q_INVOKABLE void choose(int choice);

private:
    std::vector<Audience> audiences() const;
    Task<> request(std::optional<Audience> wanted);
    Task<Audience> ask(std::optional<Audience> wanted) const;

    /// Counts the requests: an answer to an older one has nothing to say any longer.
    int revision = 0;
};
