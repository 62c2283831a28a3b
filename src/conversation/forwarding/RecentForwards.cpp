#include "RecentForwards.h"

#include "RecentChats.h"

namespace {

const auto record = QStringLiteral("recent-forwards");
constexpr qsizetype maximum = 10;

} // namespace

Task<> RecentForwards::read() {
    const auto cache = RecentChats::of(session);
    if (known || !cache)
        co_return;
    auto stored = co_await cache->read<QStringList>(record);
    // Another task may have read the list in the meantime, and changed it.
    if (!known)
        known = std::move(stored).value_or(QStringList());
}

Task<QStringList> RecentForwards::ids() {
    co_await read();
    co_return RecentChats::of(session) ? known.value_or(QStringList()) : QStringList();
}

void RecentForwards::remember(const QStringList& chats) {
    change([chats](const QStringList& before) {
        auto all = chats + before;
        all.removeDuplicates();
        return all.mid(0, maximum);
    });
}

void RecentForwards::remove(const QString& chat) {
    change([chat](QStringList all) {
        all.removeAll(chat);
        return all;
    });
}

void RecentForwards::change(std::function<QStringList(QStringList)> change) {
    scope.start([this, change = std::move(change)]() -> Task<> {
        co_await read();
        const auto cache = RecentChats::of(session);
        if (!cache || !session.token())
            co_return;
        known = change(known.value_or(QStringList()));
        cache->save(*known, record);
    });
}

#include "moc_RecentForwards.cpp"
