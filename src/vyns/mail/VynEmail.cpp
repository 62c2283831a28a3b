#include "VynEmail.h"

#include "DateText.h"
#include "Dates.h"

#include <QCoreApplication>

QString VynEmail::title() const {
    return subject.isEmpty() ? QCoreApplication::translate("VynMail", "No subject") : subject;
}

QString VynEmail::sender() const {
    const auto name = fromName.value_or(QString()).trimmed();
    return name.isEmpty() ? fromAddress : name;
}

QString VynEmail::time() const {
    const auto moment = dateFromIso(createdAt);
    if (!moment)
        return {};
    const auto zone = localZone();
    const bool isToday = moment->toTimeZone(zone).date() == today().toTimeZone(zone).date();
    return dateText(*moment, isToday ? "jmm" : "yMMMd", zone);
}

QString VynEmail::date() const {
    const auto moment = dateFromIso(createdAt);
    return moment ? dateText(*moment, "yMdjmm") : createdAt;
}

#include "moc_VynEmail.cpp"
