#pragma once

#include "AsyncAction.h"
#include "ChatStore.h"
#include "ProfileSubject.h"

/// Loads the person to whose public profile a link leads.
class LinkedProfileModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    // Set only once.
    OBSERVED(ChatStore*, store)
    DERIVED(ProfileSubject, subject)
    ASYNC_ACTION(loading)

public:
    /// The username as it is written in the link, or empty if the link doesn't lead to a profile.
    static QString usernameIn(const QUrl& link);

    /// Loads the person's profile. Returns false if the link doesn't lead to a profile.
    Q_INVOKABLE bool follow(const QUrl& link);
    /// Can also be called to retry.
    Q_INVOKABLE void load();

Q_SIGNALS:
    void found();

private:
    Task<> fetch();

    QString username;
    TaskScope scope;
};
