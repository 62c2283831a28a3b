#include "ChatDestination.h"

#include "ChatStore.h"
#include "ProgramWindows.h"
#include "SharedPromise.h"

void ChatDestination::open(const QString& room, const std::optional<QString>& message) {
    go({.room = room, .message = message});
}

void ChatDestination::openJoinRequests(const QString& room) {
    go({.room = room, .joinRequests = true});
}

void ChatDestination::go(const Place& next) {
    if (!session.token())
        return;
    place = next;
    ProgramWindows::shared().open("mainWindow");
}

Task<bool> ChatDestination::show(QString room) {
    open(room);
    const Place wanted{room, {}};
    const SharedPromise<std::monostate> followed;
    const auto change = place.addNotifier([&] {
        if (place.value() != wanted)
            followed.resolve({});
    });
    if (place.value() == wanted)
        co_await followed;
    const auto* const active = session.get<ChatStore>().active.value();
    co_return active && active->id() == room;
}

#include "moc_ChatDestination.cpp"
