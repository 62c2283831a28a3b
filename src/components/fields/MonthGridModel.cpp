#include "MonthGridModel.h"

#include "DateText.h"

#include "ProgramLocale.h"

#include <QLocale>

namespace {

QDate dayOf(const QDateTime& moment) {
    return moment.toLocalTime().date();
}

} // namespace

MonthGridModel::MonthGridModel(QObject* parent)
    : QObject(parent) {
    month = QDateTime::currentDateTime();
    shown.setBinding([this] { return rows(); });
    shown.onChange(this, [this] { days.set(shown); });
    days.set(shown);
    reached.setBinding([this] {
        const auto end = dayOf(last);
        for (const auto& day : {visited.value(), dayOf(chosen), QDate::currentDate()})
            if (isInMonth(day) && (end.isNull() || day <= end))
                return emptyPlaces() + day.day() - 1;
        return emptyPlaces();
    });

    title.setBinding(
        [this] { return dateText(QDateTime(first(), QTime(12, 0), Qt::UTC), "yMMMM", QTimeZone::utc()); });
    const QLocale locale;
    QStringList names;
    for (int day = 0; day < 7; ++day)
        names.append(locale.standaloneDayName((firstDayOfWeek() + day - 1) % 7 + 1, QLocale::NarrowFormat));
    weekdays = names;
}

QDate MonthGridModel::first() const {
    const auto day = dayOf(month);
    return day.addDays(1 - day.day());
}

bool MonthGridModel::isInMonth(const QDate& day) const {
    return day.isValid() && day.addDays(1 - day.day()) == first();
}

int MonthGridModel::emptyPlaces() const {
    return (first().dayOfWeek() - firstDayOfWeek() + 7) % 7;
}

std::vector<MonthDay> MonthGridModel::rows() const {
    if (!month.value().isValid())
        return {};
    std::vector<MonthDay> rows;
    for (int place = 0; place < emptyPlaces(); ++place)
        rows.push_back({.place = place});
    QList<QDate> dates;
    for (const auto& date : marked.value())
        dates.append(dayOf(date.toDateTime()));
    const auto end = dayOf(last);
    for (auto day = first(); isInMonth(day); day = day.addDays(1)) {
        // Any time will do, because the texts only contain the date.
        const QDateTime noon(day, QTime(12, 0), Qt::UTC);
        rows.push_back({.place = int(rows.size()),
                        .number = dateText(noon, "d", QTimeZone::utc()),
                        .name = dateText(noon, "yMMMd", QTimeZone::utc()),
                        .marked = dates.contains(day),
                        .chosen = day == dayOf(chosen),
                        .available = end.isNull() || day <= end});
    }
    return rows;
}

QDateTime MonthGridModel::dayAt(int place) const {
    return first().addDays(place - emptyPlaces()).startOfDay();
}

void MonthGridModel::moveFocus(int days, int months) {
    const auto from = first().addDays(reached - emptyPlaces());
    auto to = from.addDays(days).addMonths(months);
    if (const auto end = dayOf(last); end.isValid() && to > end)
        to = end;
    visited = to;
    if (!isInMonth(to))
        Q_EMIT monthWanted(to.startOfDay());
}

void MonthGridModel::changeMonth(int months) {
    Q_EMIT monthWanted(first().addMonths(months).startOfDay());
}

#include "moc_MonthGridModel.cpp"
