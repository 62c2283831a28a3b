#include "DateFieldModel.h"

#include "DateText.h"

#include <QLocale>
#include <map>
#include <unicode/dtptngen.h>
#include <unicode/smpdtfmt.h>

namespace {

/// Always use the Gregorian calendar, because the fields are changed by its rules.
icu::Locale locale() {
    return icu::Locale((QLocale().name() + QStringLiteral("@calendar=gregorian")).toLatin1().constData());
}

QString patternOf(const char* fields) {
    // Keep the generators and the formats below, because they are slow to create but fast to use.
    static std::map<QString, std::unique_ptr<icu::DateTimePatternGenerator>> generators;
    auto& generator = generators[QLocale().name()];
    auto error = U_ZERO_ERROR;
    if (!generator)
        generator.reset(icu::DateTimePatternGenerator::createInstance(locale(), error));
    const auto pattern =
        generator ? generator->getBestPattern(icu::UnicodeString(withHours(fields).constData()), error)
                  : icu::UnicodeString();
    return QString::fromUtf16(pattern.getBuffer(), pattern.length());
}

QString format(const QDateTime& time, const QString& pattern) {
    static std::map<std::pair<QString, QString>, std::unique_ptr<icu::SimpleDateFormat>> formats;
    auto& format = formats[{QLocale().name(), pattern}];
    if (!format) {
        auto error = U_ZERO_ERROR;
        format = std::make_unique<icu::SimpleDateFormat>(
            icu::UnicodeString(pattern.utf16(), int(pattern.size())), locale(), error);
        format->setTimeZone(*icu::TimeZone::getGMT());
    }
    icu::UnicodeString text;
    format->format(double(QDateTime(time.date(), time.time(), Qt::UTC).toMSecsSinceEpoch()), text);
    return QString::fromUtf16(text.getBuffer(), text.length());
}

struct Range {
    int first;
    int last;
};

/// Returns the range of a field's numbers. AM and PM are 0 and 1.
Range rangeOf(char field) {
    switch (field) {
    case 'y':
        return {1600, 9999}; // older dates may belong to another calendar
    case 'M':
        return {1, 12};
    case 'd':
        return {1, 31};
    case 'H':
        return {0, 23};
    case 'h':
        return {1, 12};
    case 'm':
        return {0, 59};
    default:
        return {0, 1};
    }
}

int numberOf(char field, const QDateTime& time) {
    const int hour = time.time().hour();
    switch (field) {
    case 'y':
        return time.date().year();
    case 'M':
        return time.date().month();
    case 'd':
        return time.date().day();
    case 'H':
        return hour;
    case 'h':
        return (hour + 11) % 12 + 1;
    case 'm':
        return time.time().minute();
    default:
        return hour / 12;
    }
}

QString nameOf(char field) {
    switch (field) {
    case 'y':
        return DateFieldModel::tr("Year");
    case 'M':
        return DateFieldModel::tr("Month");
    case 'd':
        return DateFieldModel::tr("Day");
    case 'H':
    case 'h':
        return DateFieldModel::tr("Hour");
    case 'm':
        return DateFieldModel::tr("Minute");
    case 'a':
        return DateFieldModel::tr("AM or PM");
    default:
        return {};
    }
}

/// Maps the letters of a Unicode date pattern to one letter for each field, and all other characters to 0.
char fieldOf(QChar letter) {
    switch (letter.unicode()) {
    case 'y':
    case 'u':
    case 'r':
        return 'y';
    case 'M':
    case 'L':
        return 'M';
    case 'd':
        return 'd';
    case 'H':
    case 'k':
        return 'H';
    case 'h':
    case 'K':
        return 'h';
    case 'm':
        return 'm';
    case 'a':
    case 'b':
    case 'B':
        return 'a';
    default:
        return 0;
    }
}

} // namespace

QDateTime momentOf(const QDate& date, const QTime& time, Qt::TimeSpec spec) {
    // Count in UTC, which has no gaps.
    for (QDateTime next(date, time, Qt::UTC);; next = next.addSecs(60)) {
        const QDateTime moment(next.date(), next.time(), spec);
        if (!next.isValid() || (moment.isValid() && moment.time() == next.time()))
            return moment;
    }
}

DateFieldModel::DateFieldModel(QObject* parent)
    : QObject(parent) {
    showsDate = true;
    showsTime = true;
    order.setBinding([this] { return layout(); });
    shown.setBinding([this] { return rows(); });
    shown.onChange(this, [this] { parts.set(shown); });
    parts.set(shown);
    composing.setBinding([this] { return !typed.value().isEmpty(); });
    day.setBinding([this] { return shownTime().date().startOfDay(); });
    text.setBinding([this] {
        QString text;
        for (const auto& part : shown.value())
            text += part.text;
        return text;
    });
}

std::vector<DateFieldModel::Part> DateFieldModel::layout() const {
    QString pattern;
    if (showsDate)
        pattern += patternOf("yMMMd");
    if (showsDate && showsTime)
        pattern += QStringLiteral(" · ");
    if (showsTime)
        pattern += patternOf("jmm");

    std::vector<Part> parts;
    bool quoted = false;
    QChar before;
    for (const QChar sign : std::as_const(pattern)) {
        if (sign == u'\'') {
            quoted = !quoted;
            continue;
        }
        const char field = quoted ? 0 : fieldOf(sign);
        if (parts.empty() || parts.back().field != field || (field && sign != before))
            parts.push_back({.field = field});
        parts.back().pattern += sign;
        before = sign;
    }
    return parts;
}

QDateTime DateFieldModel::shownTime() const {
    return utc ? moment.value().toUTC() : moment.value().toLocalTime();
}

std::vector<DatePart> DateFieldModel::rows() const {
    std::vector<DatePart> rows;
    const auto time = shownTime();
    if (!time.isValid())
        return rows;
    for (const auto& part : order.value()) {
        const int place = int(rows.size());
        const bool beingTyped = place == current && !typed.value().isEmpty();
        rows.push_back({.place = place,
                        .text = !part.field  ? part.pattern
                                : beingTyped ? typed.value()
                                             : format(time, part.pattern),
                        .name = nameOf(part.field)});
    }
    return rows;
}

char DateFieldModel::field() const {
    const auto& parts = order.value();
    return current < int(parts.size()) ? parts[size_t(current)].field : 0;
}

void DateFieldModel::select(int place) {
    finish();
    current = place;
    if (!field())
        move(1);
}

bool DateFieldModel::move(int step) {
    finish();
    const auto& parts = order.value();
    for (int place = current + step; place >= 0 && place < int(parts.size()); place += step) {
        if (parts[size_t(place)].field) {
            current = place;
            return true;
        }
    }
    return false;
}

QDateTime DateFieldModel::with(int number) {
    const auto now = shownTime();
    auto date = now.date();
    auto time = now.time();
    const auto inMonth = [&](int year, int month) {
        return QDate(year, month, std::min(wantedDay, QDate(year, month, 1).daysInMonth()));
    };
    if (date.day() < date.daysInMonth() || date.day() > wantedDay)
        wantedDay = date.day();
    switch (field()) {
    case 'y':
        date = inMonth(number, date.month());
        break;
    case 'M':
        date = inMonth(date.year(), number);
        break;
    case 'd':
        wantedDay = number;
        date = inMonth(date.year(), date.month());
        break;
    case 'H':
        time = QTime(number, time.minute());
        break;
    case 'h':
        time = QTime(number % 12 + time.hour() / 12 * 12, time.minute());
        break;
    case 'm':
        time = QTime(time.hour(), number);
        break;
    case 'a':
        time = QTime(time.hour() % 12 + number * 12, time.minute());
        break;
    }
    return momentOf(date, time, utc ? Qt::UTC : Qt::LocalTime);
}

void DateFieldModel::emitEdited(const QDateTime& wanted) {
    if (wanted != moment)
        Q_EMIT edited(wanted);
}

void DateFieldModel::step(int by) {
    finish();
    if (!field() || !moment.value().isValid())
        return;
    const auto [first, last] = rangeOf(field());
    const int end = field() == 'd' ? shownTime().date().daysInMonth() : last;
    const int number = numberOf(field(), shownTime()) + by;
    emitEdited(with(number > end ? first : number < first ? end : number));
}

bool DateFieldModel::type(const QString& key) {
    if (!field() || !moment.value().isValid() || key.isEmpty() || !key.front().isLetterOrNumber())
        return false;
    const auto range = rangeOf(field());
    const int digit = key.front().digitValue();
    if (digit < 0) {
        const auto& pattern = order.value()[size_t(current)].pattern;
        const int now = numberOf(field(), shownTime());
        const int count = range.last - range.first + 1;
        for (int step = 1; step <= count; ++step) {
            const auto next = with((now - range.first + step) % count + range.first);
            if (format(next, pattern).startsWith(key, Qt::CaseInsensitive)) {
                emitEdited(next);
                return true;
            }
        }
        return false;
    }

    if ((typed + key).toInt() > range.last)
        typed = QString();
    typed = typed + QString::number(digit);
    const auto number = typed.value().toInt();
    if (number * 10 > range.last || typed.value().size() >= QString::number(range.last).size())
        move(1);
    return true;
}

void DateFieldModel::finish() {
    if (typed.value().isEmpty())
        return;
    int number = typed.value().toInt();
    if (field() == 'y' && typed.value().size() <= 2)
        number += 2000;
    typed = QString();
    const auto [first, last] = rangeOf(field());
    if (number >= first && number <= last)
        emitEdited(with(number));
}

void DateFieldModel::setDay(const QDateTime& day) {
    emitEdited(momentOf(day.date(), shownTime().time(), utc ? Qt::UTC : Qt::LocalTime));
}

#include "moc_DateFieldModel.cpp"
