#include "Person.h"

#include "ShownName.h"

#include <QCoreApplication>

QString Person::name() const {
    for (const auto& name : {displayName, username})
        if (const auto shown = shownName(name.value_or(QString())); !shown.isEmpty())
            return shown;
    return QCoreApplication::translate("Person", "Unknown");
}
