#include "Dates.h"

#include <algorithm>

namespace {

/// Parses a text from the beginning. After an error, `isDone` always returns false.
class Scanner {
public:
    explicit Scanner(QStringView text)
        : rest(text) {}

    int number(qsizetype digits) {
        int value = 0;
        for (qsizetype count = 0; count < digits; ++count)
            value = value * 10 + digit();
        return value;
    }
    /// Digits beyond the milliseconds are dropped.
    int milliseconds() {
        int value = 0;
        for (int worth = 100; worth == 100 || startsWithDigit(); worth /= 10)
            value += digit() * worth;
        return value;
    }
    bool take(char16_t letter) {
        if (!rest.startsWith(QChar(letter)))
            return false;
        rest = rest.sliced(1);
        return true;
    }
    void expect(char16_t letter) { fits = take(letter) && fits; }
    bool isDone() const { return fits && rest.isEmpty(); }

private:
    bool startsWithDigit() const { return !rest.isEmpty() && rest.front() >= u'0' && rest.front() <= u'9'; }
    int digit() {
        if (!startsWithDigit()) {
            fits = false;
            return 0;
        }
        const int value = rest.front().unicode() - u'0';
        rest = rest.sliced(1);
        return value;
    }

    QStringView rest;
    bool fits = true;
};

} // namespace

std::optional<QDateTime> dateFromIso(QStringView text) {
    Scanner scanner(text);
    const int year = scanner.number(4);
    scanner.expect('-');
    const int month = scanner.number(2);
    scanner.expect('-');
    const QDate date(year, month, scanner.number(2));
    scanner.expect('T');
    const int hour = scanner.number(2);
    scanner.expect(':');
    const int minute = scanner.number(2);
    scanner.expect(':');
    const int second = scanner.number(2);
    const QTime time(hour, minute, second, scanner.take('.') ? scanner.milliseconds() : 0);

    int offset = 0;
    if (!scanner.take('Z')) {
        const int sign = scanner.take('-') ? -1 : 1;
        if (sign == 1)
            scanner.expect('+');
        offset = scanner.number(2) * 60;
        scanner.take(':');
        offset = sign * (offset + scanner.number(2));
    }
    if (!scanner.isDone() || !date.isValid() || !time.isValid())
        return std::nullopt;
    return QDateTime(date, time, Qt::UTC).addSecs(-offset * 60);
}
