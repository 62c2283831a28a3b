#pragma once

#include "ChatStore.h"
#include "ContactsStore.h"
#include "NotificationInbox.h"

/// The state of the bell: whether there are unread notices or contact requests.
class NotificationBellModel : public QObject {
    Q_OBJECT
    QML_ELEMENT
    // Both are set once.
    OBSERVED(ChatStore*, store)
    OBSERVED(ContactsStore*, directory)
    DERIVED(NotificationInbox*, inbox)
    DERIVED(bool, hasActivity)
    /// Describes the activity for screen readers.
    DERIVED(QString, status)

public:
    NotificationBellModel();

private:
    int unread() const { return inbox.value() ? inbox->unread.value() : 0; }
    int requests() const { return directory.value() ? directory->requestCount.value() : 0; }
};
