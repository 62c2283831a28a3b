#pragma once

#include "Attempt.h"
#include "ChatStore.h"
#include "ProfileSubject.h"

/// The person to whose public profile a link leads.
class LinkedProfileModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    // It stays as it is.
    OBSERVED(ChatStore*, store)
    DERIVED(ProfileSubject, subject)
    ATTEMPT(loading)

public:
    /// The username in the link, as it is written there; empty for a link that leads elsewhere.
    static QString usernameIn(const QUrl& link);

    /// Looks for the person. False when the link leads elsewhere.
    Q_INVOKABLE bool follow(const QUrl& link);
    /// Or again.
    Q_INVOKABLE void load();

Q_SIGNALS:
    void found();

private:
    Task<> fetch();

    QString username;
    TaskScope scope;
};
