#pragma once

#include "ContactsStore.h"

struct ChatEvent;

/// Keeps the directory of a window up to date.
class ContactsUpkeep : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// Set once.
    OBSERVED(ContactsStore*, directory)
    /// The person sees the directory. What they don't see is loaded when they do.
    OBSERVED(bool, shown)

public:
    ContactsUpkeep();

    /// The person wants it.
    Q_INVOKABLE void refresh() { reload({}, true); }

private:
    void receive(const ChatEvent& event);
    void reload(ContactsStore::Load what, bool withSearch);

    QPropertyNotifier beginning;
    TaskScope scope;
};
