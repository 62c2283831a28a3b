#include "MessageReminders.h"

#include "Characters.h"
#include "Chat.h"
#include "ChatMessage.h"
#include "Clock.h"
#include "KeyValueStore.h"
#include "MessageRules.h"
#include "ScheduledNotifications.h"

#include <QGuiApplication>
#include <algorithm>

namespace {

constexpr int maxPreviewLength = 320;

/// The prefix of the key for stored reminders that couldn't be read.
const QString unreadable = QStringLiteral("unreadable-");

} // namespace

MessageReminders::MessageReminders(Session session)
    : SessionPart(std::move(session)) {
    permissionWarning.setBinding([this] { return !failed.value().empty(); });
    const auto& defaults = KeyValueStore::standard();
    const auto place = key(this->session.account.id);
    if (auto stored = defaults.value<std::vector<MessageReminder>>(place))
        items = std::move(*stored);
    else
        isUnreadable = defaults.data(place).has_value();
    // The person may have allowed notifications in the desktop's settings.
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, [this](Qt::ApplicationState state) {
        if (state == Qt::ApplicationActive && permissionWarning)
            retryNotifications();
    });
}

QString MessageReminders::key(const QString& account) {
    return "message-reminders." + account;
}

bool MessageReminders::add(const ChatMessage& message, const Chat& chat, const QDateTime& date) {
    if (!session.token() || date <= Clock::date() || !selectable(message) ||
        message.conversationId != chat.conversationId)
        return false;
    const auto isReplaced = [&](const MessageReminder& reminder) {
        return reminder.room == message.conversationId && reminder.message == message.messageId;
    };
    auto next = items.value();
    std::vector<MessageReminder> replaced;
    std::ranges::copy_if(next, std::back_inserter(replaced), isReplaced);
    std::erase_if(next, isReplaced);
    const MessageReminder reminder{.room = chat.conversationId,
                                   .message = message.messageId,
                                   .chat = chat.name(),
                                   .sender = message.author.name(),
                                   .preview = firstCharacters(message.preview(), maxPreviewLength),
                                   .date = date};
    next.insert(std::ranges::upper_bound(next, date, {}, &MessageReminder::date), reminder);
    items = std::move(next);
    save();
    for (const auto& old : replaced)
        cancel(old);
    scope.start(schedule({reminder}));
    return true;
}

void MessageReminders::dismiss(const QUuid& reminder) {
    auto next = items.value();
    const auto found = std::ranges::find(next, reminder, &MessageReminder::id);
    if (!session.token() || found == next.end())
        return;
    found->dismissed = true;
    const auto dismissed = *found;
    items = std::move(next);
    save();
    cancel(dismissed);
}

void MessageReminders::remove(const QUuid& reminder) {
    auto next = items.value();
    const auto found = std::ranges::find(next, reminder, &MessageReminder::id);
    if (!session.token() || found == next.end())
        return;
    const auto removed = *found;
    next.erase(found);
    items = std::move(next);
    save();
    cancel(removed);
}

std::vector<MessageReminder> MessageReminders::due(const QDateTime& time) const {
    std::vector<MessageReminder> due;
    for (const auto& reminder : items.value())
        if (!reminder.dismissed && reminder.date <= time)
            due.insert(due.begin(), reminder);
    return due;
}

std::optional<MessageReminder> MessageReminders::reminder(const ChatMessage& message) const {
    for (const auto& reminder : items.value())
        if (reminder.room == message.conversationId && reminder.message == message.messageId)
            return reminder;
    return std::nullopt;
}

void MessageReminders::save() {
    auto& defaults = KeyValueStore::standard();
    const auto place = key(session.account.id);
    if (std::exchange(isUnreadable, false))
        defaults.setData(unreadable + place, *defaults.data(place));
    defaults.setValue(place, items.value());
}

void MessageReminders::cancel(const MessageReminder& reminder) {
    auto left = failed.value();
    left.erase(reminder.id);
    failed = std::move(left);
    ScheduledNotifications::shared().withdraw({reminder.notificationID()});
}

// Notifications of the desktop

std::vector<MessageReminder> MessageReminders::pending() {
    auto pending = items.value();
    std::erase_if(pending, [now = Clock::date()](const MessageReminder& reminder) {
        return reminder.dismissed || reminder.date <= now;
    });
    auto left = failed.value();
    std::erase_if(left, [&](const QUuid& id) {
        return std::ranges::find(pending, id, &MessageReminder::id) == pending.end();
    });
    failed = std::move(left);
    return pending;
}

void MessageReminders::restoreNotifications() {
    scope.start(schedule(pending()));
}

void MessageReminders::retryNotifications() {
    auto reminders = pending();
    std::erase_if(reminders,
                  [this](const MessageReminder& reminder) { return !failed.value().contains(reminder.id); });
    scope.start(schedule(std::move(reminders)));
}

Task<> MessageReminders::schedule(std::vector<MessageReminder> reminders) {
    if (reminders.empty() || !session.token())
        co_return;
    const bool areShown = co_await DesktopNotifications::shared().areShown();
    if (!session.token())
        co_return;
    auto left = failed.value();
    for (const auto& reminder : reminders) {
        const auto notification = reminder.notification(session.account.id, Clock::date());
        // The reminder may have been changed in the meantime.
        if (!notification || std::ranges::find(items.value(), reminder) == items.value().end())
            continue;
        if (areShown) {
            ScheduledNotifications::shared().add(*notification, reminder.date);
            left.erase(reminder.id);
        } else {
            left.insert(reminder.id);
        }
    }
    failed = std::move(left);
}

#include "moc_MessageReminders.cpp"
