#pragma once

#include "ContactsStore.h"
#include "NewsRead.h"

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
    Q_INVOKABLE void refresh() { reload({}); }

private:
    void receive(const ChatEvent& event);
    void reload(ContactsStore::Load what);
    Task<> catchUp();

    /// What events tell of.
    NewsRead news{[this] { return catchUp(); }};
    QPropertyNotifier beginning;
    TaskScope scope;
};
