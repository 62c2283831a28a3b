#include "ContactsUpkeep.h"

#include "ChatEvents.h"

#include <QGuiApplication>

ContactsUpkeep::ContactsUpkeep() {
    beginning = directory.addNotifier([this] {
        connect(&directory->session.get<ChatEvents>(), &ChatEvents::received, this, &ContactsUpkeep::receive);
        connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, [this](Qt::ApplicationState state) {
            if (state == Qt::ApplicationActive)
                reload({.quiet = true}, true);
        });
        refresh();
    });
}

void ContactsUpkeep::receive(const ChatEvent& event) {
    if (event.type == u"connected")
        reload({.quiet = true}, true);
    else if (event.type.startsWith(u"contact.") || event.type == u"notification.created" ||
             event.type == u"inbox.updated")
        reload({.quiet = true}, false);
}

void ContactsUpkeep::reload(ContactsStore::Load what, bool withSearch) {
    using Directory = ContactsStore::Directory;
    scope.start(directory->refreshCount());
    if (!shown)
        return;
    if (withSearch || directory->tab != Directory::search)
        directory->startLoading(what);
    if (directory->tab == Directory::people)
        scope.start(directory->refreshPreferences());
}

#include "moc_ContactsUpkeep.cpp"
