#include "ChatDestination.h"

#include "ChatStore.h"
#include "ProgramWindows.h"
#include "SharedPromise.h"

void ChatDestination::open(const QString& conversation, const std::optional<QString>& message) {
    go({.conversation = conversation, .message = message});
}

void ChatDestination::openJoinRequests(const QString& conversation) {
    go({.conversation = conversation, .joinRequests = true});
}

void ChatDestination::go(const Place& next) {
    if (!session.token())
        return;
    place = next;
    ProgramWindows::shared().open("mainWindow");
}

Task<bool> ChatDestination::show(QString conversation) {
    open(conversation);
    const Place wanted{conversation, {}};
    const SharedPromise<std::monostate> followed;
    const auto change = place.addNotifier([&] {
        if (place.value() != wanted)
            followed.resolve({});
    });
    if (place.value() == wanted)
        co_await followed;
    const auto* const active = session.get<ChatStore>().active.value();
    co_return active && active->id() == conversation;
}

#include "moc_ChatDestination.cpp"
