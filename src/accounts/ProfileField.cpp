#include "ProfileField.h"

#include "Characters.h"

#include <QCoreApplication>
#include <QRegularExpression>

namespace ProfileField {

namespace {

qsizetype scalars(const QString& text) {
    return text.toUcs4().size();
}

QString message(const char* text) {
    return QCoreApplication::translate("ProfileField", text);
}

} // namespace

QString normalized(Field field, const QString& value) {
    if (field == tickle)
        return value;
    auto text = QString(value).replace("\r\n", "\n").trimmed();
    if (field == username && text.startsWith('@'))
        text.remove(0, 1);
    return text;
}

int length(Field field, const QString& value) {
    return field == bio ? int(scalars(value)) : characterCount(value);
}

std::optional<QString> validation(Field field, const QString& value) {
    const auto text = normalized(field, value);
    switch (field) {
    case name:
        if (scalars(text) < 1 || scalars(text) > 100)
            return message("Use 1 to 100 characters.");
        break;
    case username: {
        static const QRegularExpression rule(
            QRegularExpression::anchoredPattern("[A-Za-z0-9_][A-Za-z0-9._-]{1,48}[A-Za-z0-9_]"));
        if (!rule.match(text).hasMatch())
            return message(
                "Use 3 to 50 letters, digits or underscores. Dots and hyphens can go in the middle.");
        break;
    }
    case bio:
        if (scalars(value) > 500)
            return message("Use up to 500 characters.");
        break;
    case tickle:
        if (value.contains(QChar(0)))
            return message("Remove invalid characters.");
        if (characterCount(value) > 20)
            return message("Use up to 20 characters.");
        break;
    }
    return std::nullopt;
}

} // namespace ProfileField
