#include "ContactsRefresher.h"

#include "ChatEvents.h"

#include <QGuiApplication>

ContactsRefresher::ContactsRefresher() {
    directory.onChange(this, [this] {
        connect(&directory->session.get<ChatEvents>(), &ChatEvents::received, this,
                &ContactsRefresher::receive);
        connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, [this](Qt::ApplicationState state) {
            if (state == Qt::ApplicationActive)
                reload({.quiet = true});
        });
        refresh();
    });
}

void ContactsRefresher::receive(const ChatEvent& event) {
    if (event.type == u"connected")
        reload({.quiet = true});
    else if (event.type.startsWith(u"contact.") || event.type == u"notification.created" ||
             event.type == u"inbox.updated")
        scope.start(reloads.now());
}

void ContactsRefresher::reload(ContactsStore::Load what) {
    scope.start(directory->refreshCount());
    if (!shown)
        return;
    directory->startLoading(what);
    if (directory->tab == ContactsStore::Directory::people)
        scope.start(directory->refreshPreferences());
}

Task<> ContactsRefresher::catchUp() {
    using Directory = ContactsStore::Directory;
    co_await directory->refreshCount();
    if (shown && directory->tab != Directory::search)
        co_await directory->load({.quiet = true});
    if (shown && directory->tab == Directory::people)
        co_await directory->refreshPreferences();
}

#include "moc_ContactsRefresher.cpp"
