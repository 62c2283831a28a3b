#pragma once

#include "Observed.h"
#include "Session.h"

#include <QStringList>
#include <QtQml/qqmlregistration.h>

/// Who can find the signed-in person by their profile or by their phone number. Agents can't change this.
class DiscoverySetting : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Provided by AccountPrivacy.")
public:
    enum class Field { profile, number };
    enum class Audience { nobody, everyone, contacts };

    Q_PROPERTY(QString title READ title CONSTANT)
    Q_PROPERTY(QStringList choices READ choices CONSTANT)
    /// The index of the current choice, or -1 while it is unknown.
    DERIVED(int, choice)
    DERIVED(bool, saving)
    /// The service may not have the latest choice.
    DERIVED(bool, failed)

public:
    DiscoverySetting(Field field, Session session);

    const Field field;
    /// Empty until it has been loaded, and while it is being changed.
    ObservedValue<std::optional<Audience>> value;

    QString title() const;
    /// The names of the audiences.
    QStringList choices() const;

    /// Sets `failed` instead of throwing.
    Task<> refresh() { return request({}); }
    Task<> save(Audience audience);

    // For views, which don't wait for the result.
    Q_INVOKABLE void startRefresh() { scope.start(refresh()); }
    Q_INVOKABLE void choose(int choice);

private:
    std::vector<Audience> audiences() const;
    Task<> request(std::optional<Audience> wanted);
    Task<Audience> sendRequest(std::optional<Audience> wanted) const;

    /// The number of the latest request. Responses to older ones are ignored.
    int revision = 0;
};
