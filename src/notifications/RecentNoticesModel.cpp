#include "RecentNoticesModel.h"

#include "ChatDestination.h"
#include "Clock.h"
#include "Dates.h"
#include "RelativeTime.h"
#include "ShownName.h"

NotificationInbox& RecentNoticesModel::inbox() const {
    return store->session.get<NotificationInbox>();
}

void RecentNoticesModel::begin() {
    inbox().rows.onChange(this, &RecentNoticesModel::update);
    scope.start(updateEveryMinute());
    update();
}

/// Updates the relative times.
Task<> RecentNoticesModel::updateEveryMinute() {
    for (;;) {
        co_await sleepFor(1min);
        update();
    }
}

void RecentNoticesModel::update() {
    const auto now = Clock::date();
    std::vector<NoticeRow> next;
    for (const auto& notice : inbox().rows.value()) {
        const auto date = dateFromIso(notice.createdAt);
        next.push_back({.id = notice.id(),
                        .heading = shownName(notice.heading()),
                        .detail = notice.detail(),
                        .symbol = notice.symbol(),
                        .time = date ? timeAgo(*date, now) : QString(),
                        .unread = !notice.isRead});
    }
    rows.set(std::move(next));
}

void RecentNoticesModel::open(int row) {
    const auto& notices = inbox().rows.value();
    if (row < 0 || row >= int(notices.size()))
        return;
    const auto notice = notices[size_t(row)];
    inbox().startReading(notice);
    if (const auto source = NoticeSource::of(notice)) {
        Q_EMIT sourceWanted(*source);
    } else if (const auto chat = notice.conversationId.value_or(QString()); !chat.isEmpty()) {
        Q_EMIT leaving();
        auto& destination = store->session.get<ChatDestination>();
        if (notice.isJoinRequest())
            destination.openJoinRequests(chat);
        else
            destination.open(chat, notice.messageId());
    } else if (notice.value("type") == u"agent_ask") {
        Q_EMIT approvalsWanted();
    } else {
        expanded = expanded == notice.id() ? QString() : notice.id();
    }
}

#include "moc_RecentNoticesModel.cpp"
