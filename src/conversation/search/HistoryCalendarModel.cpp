#include "HistoryCalendarModel.h"

#include "ChatDays.h"
#include "ChatHistory.h"
#include "Clock.h"
#include "DateText.h"
#include "HistorySync.h"
#include "LostReply.h"
#include "SearchText.h"

#include <algorithm>

namespace {

QDate monthOf(const QDate& day) {
    return {day.year(), day.month(), 1};
}

} // namespace

void HistoryCalendarModel::begin() {
    // The days are different after the chat's history has been reset.
    conversation->revision.onChange(this, &HistoryCalendarModel::readDays);
    readDays();
}

void HistoryCalendarModel::readDays() {
    dates = MessageCalendar(conversation->history.loadedRows());
    const auto now = Clock::date().toLocalTime().date();
    today = now.startOfDay();
    QVariantList days;
    for (const auto& [day, message] : dates.targets)
        days.append(day.startOfDay());
    marked = days;
    const auto known = dates.months();
    show(known.empty() ? monthOf(now) : known.back());
}

void HistoryCalendarModel::show(const QDate& shown) {
    const auto now = monthOf(today.value().date());
    choices = dates.months();
    choices.insert(choices.end(), {now, shown});
    std::ranges::sort(choices);
    choices.erase(std::ranges::unique(choices).begin(), choices.end());
    QStringList names;
    for (const auto& choice : choices)
        names.append(dateText(choice.startOfDay(), "yMMMM"));
    months = names;
    monthIndex = int(std::ranges::find(choices, shown) - choices.begin());
    atLastMonth = shown >= now;
    month = shown.startOfDay();
    looking.reset();
    searching = false;
    status = QString();
}

void HistoryCalendarModel::chooseMonth(int index) {
    show(choices[size_t(index)]);
}

void HistoryCalendarModel::showMonth(const QDateTime& day) {
    show(monthOf(day.toLocalTime().date()));
}

void HistoryCalendarModel::changeMonth(int months) {
    show(month.value().date().addMonths(months));
}

void HistoryCalendarModel::find(const QDateTime& day) {
    const auto wanted = day.toLocalTime().date();
    status = QString();
    if (searching && lookup == wanted)
        return;
    lookup = wanted;
    searching = true;
    looking.reset();
    looking = scope.start(findMessage(wanted));
}

Task<> HistoryCalendarModel::findMessage(QDate day) {
    const auto revision = conversation->revision.value();
    std::optional<QString> message;
    try {
        message = co_await conversation->get<ChatDays>().firstMessage(day);
        if (!message)
            status = tr("No messages on this day");
    } catch (const std::exception& error) {
        if (conversation->revision == revision && !conversation->accessDenied &&
            conversation->session.token())
            fail(error, day);
    }
    searching = false;
    if (message)
        Q_EMIT found(*message);
}

void HistoryCalendarModel::fail(const std::exception& error, const QDate& day) {
    const bool isOffline = isOutage(error);
    const auto target = dates.targets.find(day);
    if (isOffline && target != dates.targets.end()) {
        const auto message = conversation->history.loadedMessage(target->second);
        if (message && searchable(**message)) {
            Q_EMIT found(target->second);
            return;
        }
    }
    status = isOffline || conversation->historySync.offline() ? tr("Offline") : tr("Couldn’t load messages");
}

#include "moc_HistoryCalendarModel.cpp"
