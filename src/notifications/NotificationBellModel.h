#pragma once

#include "ChatStore.h"
#include "ContactsStore.h"
#include "NotificationInbox.h"

/// Whether something waits for the user in the panel behind the bell.
class NotificationBellModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    // Both are set once.
    OBSERVED(ChatStore*, store)
    OBSERVED(ContactsStore*, directory)
    DERIVED(NotificationInbox*, inbox)
    DERIVED(bool, hasActivity)
    /// What it is, for people who don't see the bell.
    DERIVED(QString, status)

public:
    NotificationBellModel();

private:
    int unread() const { return inbox.value() ? inbox->unread.value() : 0; }
    int requests() const { return directory.value() ? directory->requestCount.value() : 0; }
};
