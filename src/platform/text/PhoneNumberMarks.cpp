#include "PhoneNumberMarks.h"

#include <QRegularExpression>

namespace {

constexpr QChar start(0x202D); // left-to-right override
constexpr QChar end(0x202C);   // pop directional formatting

} // namespace

QString withPhoneNumberMarks(const QString& text) {
    // Phone numbers begin with + or 0. Other numbers with spaces may be a list, which has to stay as it is.
    static const QRegularExpression number(
        R"((?<![\w+])(\(?(?:\+|[0٠۰])(?:[ \x{a0}().\-/]{0,2}\p{Nd}){6,14})(?!\w))",
        QRegularExpression::UseUnicodePropertiesOption);
    return QString(text).replace(number, start + QStringLiteral("\\1") + end);
}

QString withoutPhoneNumberMarks(QString text) {
    return text.remove(start).remove(end);
}
