#include "Person.h"

#include <QCoreApplication>

QString Person::name() const {
    for (const auto& name : {displayName, username})
        if (name && !name->isEmpty())
            return *name;
    return QCoreApplication::translate("Person", "Unknown");
}
