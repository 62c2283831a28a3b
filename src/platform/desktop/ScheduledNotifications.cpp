#include "ScheduledNotifications.h"

#include "DesktopEntry.h"
#include "KeyValueStore.h"
#include "SleepUntil.h"

#include <QCoreApplication>
#include <QStandardPaths>

namespace {

const auto key = QStringLiteral("scheduled-notifications");

} // namespace

ScheduledNotifications& ScheduledNotifications::shared() {
    static auto* const notifications = [] {
        const auto configuration = QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation);
        auto* const wakeTimer = new WakeTimer(configuration, DesktopEntry::standard().launcher());
        QObject::connect(qApp, &QCoreApplication::aboutToQuit, [wakeTimer] { wakeTimer->finish(); });
        return new ScheduledNotifications(DesktopNotifications::shared(), *wakeTimer);
    }();
    return *notifications;
}

ScheduledNotifications::ScheduledNotifications(DesktopNotifications& notifications, WakeTimer& wakeTimer)
    : notifications(notifications)
    , wakeTimer(wakeTimer)
    , waiting(KeyValueStore::standard().value<std::vector<Entry>>(key).value_or(std::vector<Entry>())) {
    if (!waiting.empty())
        showing = scope.start(showInTime());
}

void ScheduledNotifications::add(const DesktopNotification& notification, const QDateTime& date) {
    std::erase_if(waiting, [&](const Entry& entry) { return entry.notification.id == notification.id; });
    const auto place = std::ranges::upper_bound(waiting, date, {}, &Entry::date);
    waiting.insert(place, Entry{notification, date});
    changed();
}

void ScheduledNotifications::withdraw(const QStringList& ids) {
    if (std::erase_if(waiting, [&](const Entry& entry) { return ids.contains(entry.notification.id); }))
        changed();
    notifications.withdraw(ids);
}

void ScheduledNotifications::withdrawAll() {
    if (!std::exchange(waiting, {}).empty())
        changed();
    notifications.withdrawAll();
}

void ScheduledNotifications::changed() {
    save();
    showing.reset();
    showing = scope.start(showInTime());
}

void ScheduledNotifications::save() {
    if (waiting.empty())
        KeyValueStore::standard().remove(key);
    else
        KeyValueStore::standard().setValue(key, waiting);
    wakeTimer.set(waiting.empty() ? std::nullopt : std::optional(waiting.front().date));
}

Task<> ScheduledNotifications::showInTime() {
    while (!waiting.empty()) {
        co_await sleepUntil(waiting.front().date);
        notifications.show(waiting.front().notification);
        waiting.erase(waiting.begin());
        save();
    }
}
