#include "ScheduleTime.h"

#include <QCoreApplication>
#include <QLocale>
#include <QTimeZone>

namespace {

/// The service's names of the weekdays, starting with Sunday.
const QStringList& weekdays() {
    static const QStringList days{"sun", "mon", "tue", "wed", "thu", "fri", "sat"};
    return days;
}

/// Parses a whole number from 0 to `last`. Returns nothing for any other text.
std::optional<int> numberIn(const QString& text, int last) {
    const auto digits = text.startsWith('+') || text.startsWith('-') ? text.mid(1) : text;
    const bool isNumber = !digits.isEmpty() && std::ranges::all_of(digits, [](QChar letter) {
        return letter >= u'0' && letter <= u'9';
    });
    bool isRead = false;
    const auto number = text.toLongLong(&isRead);
    return isNumber && isRead && number >= 0 && number <= last ? std::optional(int(number)) : std::nullopt;
}

} // namespace

std::optional<ScheduleTime> ScheduleTime::parse(const std::optional<QString>& schedule,
                                                const std::optional<QString>& zone) {
    if (!schedule || !zone || zone->isEmpty() || !QTimeZone(zone->toUtf8()).isValid())
        return std::nullopt;
    const auto parts = schedule->split(':');
    ScheduleTime clock{.zone = *zone};
    if (parts.size() == 4 && parts[0] == u"weekly" && weekdays().contains(parts[1].toLower()))
        clock.weekday = parts[1].toLower();
    else if (parts.size() != 3 || parts[0] != u"daily")
        return std::nullopt;
    const auto hour = numberIn(parts[parts.size() - 2], 23), minute = numberIn(parts.back(), 59);
    if (!hour || !minute)
        return std::nullopt;
    clock.time = QDateTime(QDate(2001, 1, 1), QTime(*hour, *minute), Qt::UTC);
    return clock;
}

QString ScheduleTime::value(const QDateTime& at) const {
    return (weekday ? "weekly:" + *weekday : QString("daily")) + at.toUTC().toString(":HH:mm");
}

QString ScheduleTime::frequency() const {
    const auto day = weekday ? weekdays().indexOf(*weekday) : -1;
    // Qt numbers the days from Monday, 1, to Sunday, 7.
    return day < 0 ? QCoreApplication::translate("VynSchedules", "Daily")
                   : QLocale().standaloneDayName(day == 0 ? 7 : int(day));
}

#include "moc_ScheduleTime.cpp"
