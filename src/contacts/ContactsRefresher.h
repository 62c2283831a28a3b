#pragma once

#include "CoalescedReload.h"
#include "ContactsStore.h"

struct ChatEvent;

/// Keeps the list of contacts in a window up to date.
class ContactsRefresher : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(ContactsStore*, directory)
    /// The list is visible. While it is hidden, only the number of requests is updated.
    OBSERVED(bool, shown)

public:
    ContactsRefresher();

    /// Call this when the user asks for a reload.
    Q_INVOKABLE void refresh() { reload({}); }

private:
    void receive(const ChatEvent& event);
    void reload(ContactsStore::Load what);
    Task<> catchUp();

    /// Combines the reloads after events of the realtime channel.
    CoalescedReload reloads{[this] { return catchUp(); }};
    TaskScope scope;
};
