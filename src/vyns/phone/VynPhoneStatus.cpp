#include "VynPhoneStatus.h"

#include "PhoneNumber.h"

#include <QSet>
#include <QStringList>

QString VynPhoneStatus::Line::display() const {
    return PhoneNumber::display(phoneNumber);
}

QString PhoneChoices::Number::place() const {
    QStringList parts;
    for (const auto& part : {locality, region})
        if (part)
            parts.append(*part);
    return parts.join(", ");
}

bool PhoneChoices::answers(const QString& code) const {
    QSet<QString> known;
    for (const auto& [number, locality, region] : numbers) {
        if (known.contains(number) || !number.startsWith("+1") || PhoneNumber::e164(number) != number)
            return false;
        known.insert(number);
    }
    return areaCode.value_or(QString()) == code;
}
