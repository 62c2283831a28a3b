#include "CodeValidator.h"

#include "TypedNumber.h"

namespace {

QString digits(const QString& text) {
    QString digits;
    for (const QChar character : typedNumber(text))
        if (character >= u'0' && character <= u'9')
            digits += character;
    return digits.left(CodeValidator::length);
}

} // namespace

QValidator::State CodeValidator::validate(QString& text, int& cursor) const {
    cursor = int(digits(text.left(cursor)).size());
    text = digits(text);
    return text.size() == length ? Acceptable : Intermediate;
}

#include "moc_CodeValidator.cpp"
