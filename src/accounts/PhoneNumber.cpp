#include "PhoneNumber.h"

#include "TypedNumber.h"

#include <QRegularExpression>
#include <algorithm>

namespace PhoneNumber {

namespace {

constexpr int localLength = 10;

/// Removes spaces and the characters that people write between digits.
QString compact(const QString& text) {
    static const QString between = QStringLiteral("().-\u2010\u2011\u2013");
    // In "+49 (0)172 …", the 0 isn't dialled after the country code.
    static const QRegularExpression domestic("^(\\s*\\+[\\d\\s]+)\\(0\\)");
    QString digits;
    std::ranges::copy_if(typedNumber(text).replace(domestic, "\\1"), std::back_inserter(digits),
                         [](QChar letter) { return !letter.isSpace() && !between.contains(letter); });
    return digits;
}

bool isDigit(QChar letter) {
    return letter >= u'0' && letter <= u'9';
}

/// Returns the digits of a North American number, which may be incomplete, or nothing for other numbers.
std::optional<QString> localDigits(const QString& compact) {
    const auto rest = compact.startsWith(u"+1") ? compact.mid(2) : compact.mid(compact.startsWith(u'1'));
    if (rest.size() > localLength || rest.startsWith(u'1') || rest.startsWith(u'0') ||
        !std::ranges::all_of(rest, isDigit))
        return std::nullopt;
    return rest;
}

} // namespace

std::optional<QString> e164(const QString& text) {
    const auto number = compact(text);
    if (const auto local = localDigits(number))
        return local->size() == localLength ? std::optional("+1" + *local) : std::nullopt;
    static const QRegularExpression form(QRegularExpression::anchoredPattern("\\+[2-9][0-9]{6,14}"));
    return form.match(number).hasMatch() ? std::optional(number) : std::nullopt;
}

QString entry(const QString& text) {
    const auto local = localDigits(compact(text));
    if (!local)
        return typedNumber(text).trimmed();
    if (local->size() <= 3)
        return *local;
    const auto begun = "(" + local->left(3) + ") " + local->mid(3, 3);
    return local->size() <= 6 ? begun : begun + "-" + local->mid(6);
}

QString display(const QString& number) {
    const auto whole = e164(number);
    return whole && whole->startsWith(u"+1") ? "+1 " + entry(*whole) : number;
}

} // namespace PhoneNumber
