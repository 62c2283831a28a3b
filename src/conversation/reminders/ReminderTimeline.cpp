#include "ReminderTimeline.h"

#include "ChatDestination.h"
#include "Clock.h"
#include "DateText.h"
#include "MessageReminders.h"
#include "MessageSummary.h"
#include "SleepUntil.h"

#include <algorithm>

namespace {

ReminderRow rowOf(const MessageReminder& reminder) {
    return {.reminder = reminder.id,
            .chat = reminder.chat,
            .preview = plainLine(reminder.preview),
            .time = dateText(reminder.date, "yMMMdjmm")};
}

} // namespace

void ReminderTimeline::begin() {
    auto& book = store->session.get<MessageReminders>();
    book.items.onChange(this, &ReminderTimeline::update);
    permissionWarning.setBinding([&book] { return book.permissionWarning.value(); });
    update();
}

void ReminderTimeline::update() {
    const auto now = Clock::date();
    const auto& book = store->session.get<MessageReminders>();
    std::vector<ReminderRow> later, past;
    QDateTime nextDate;
    const auto& items = book.items.value();
    dates.observe([&] {
        for (const auto& reminder : items) {
            if (reminder.date <= now) {
                past.insert(past.begin(), rowOf(reminder));
                continue;
            }
            if (later.empty())
                nextDate = reminder.date;
            later.push_back(rowOf(reminder));
        }
    });
    upcoming.set(std::move(later));
    earlier.set(std::move(past));
    const auto wanted = book.due(now);
    const auto latest = wanted.empty() ? MessageReminder() : wanted.front();
    due = latest.id;
    dueChat = latest.chat;
    duePreview = plainLine(latest.preview);
    dueCount = int(wanted.size());

    next.reset();
    if (nextDate.isValid())
        next = scope.start([this, nextDate]() -> Task<> {
            co_await sleepUntil(nextDate);
            update();
        });
}

void ReminderTimeline::open(const QUuid& reminder) {
    const auto& items = store->session.get<MessageReminders>().items.value();
    const auto found = std::ranges::find(items, reminder, &MessageReminder::id);
    if (found != items.end())
        store->session.get<ChatDestination>().open(found->room, found->message);
}

void ReminderTimeline::dismiss(const QUuid& reminder) {
    store->session.get<MessageReminders>().dismiss(reminder);
}

void ReminderTimeline::remove(const QUuid& reminder) {
    store->session.get<MessageReminders>().remove(reminder);
}

#include "moc_ReminderTimeline.cpp"
