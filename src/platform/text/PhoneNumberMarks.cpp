#include "PhoneNumberMarks.h"

#include <QRegularExpression>

// The marks are an isolate, so that the number doesn't influence the order of the words and numbers around
// it, and an override within it, because Arabic digits aren't written from left to right otherwise.

QString withPhoneNumberMarks(const QString& text) {
    // Phone numbers begin with + or 0. Other numbers with spaces may be a list, which has to stay as it is.
    static const QRegularExpression number(
        R"((?<![\w+])(\(?(?:\+|[0٠۰])(?:[ \x{a0}().\-/]{0,2}\p{Nd}){6,14})(?!\w))",
        QRegularExpression::UseUnicodePropertiesOption);
    return QString(text).replace(number, QStringLiteral("\u2066\u202D\\1\u202C\u2069"));
}

QString withoutPhoneNumberMarks(QString text) {
    // The text may begin or end between two marks.
    static const QRegularExpression marks(R"(\x{2066}?\x{202d}|\x{202c}\x{2069}?|\x{2066}$|^\x{2069})");
    return text.remove(marks);
}
