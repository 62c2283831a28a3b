#include "InitialProperties.h"

#include <QtQml/private/qqmlcomponent_p.h>

QVariantMap InitialProperties::known(QQmlComponent* view, const QVariantMap& values) const {
    const auto& file = QQmlComponentPrivate::get(view)->compilationUnit;
    // Null if the file contains errors.
    if (!file)
        return {};
    const auto properties = file->rootPropertyCache();
    QVariantMap result;
    for (auto value = values.begin(); value != values.end(); ++value)
        if (const auto* const property = properties->property(value.key(), nullptr, {});
            property && property->isWritable())
            result.insert(value.key(), value.value());
    return result;
}

#include "moc_InitialProperties.cpp"
