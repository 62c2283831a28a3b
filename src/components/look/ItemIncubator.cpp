#include "ItemIncubator.h"

#include <QQmlComponent>

QQuickItem* ItemIncubator::make(QQmlComponent& component, const QVariantMap& properties,
                                std::function<void(QQuickItem&)> prepare, QQmlContext* context) {
    ItemIncubator incubator(std::move(prepare));
    incubator.setInitialProperties(properties);
    component.create(incubator, context ? context : component.creationContext());
    for (const auto& error : incubator.errors())
        qWarning().noquote() << "Couldn't create an item:" << error.toString();
    auto* const item = qobject_cast<QQuickItem*>(incubator.object());
    if (!item)
        delete incubator.object();
    return item;
}

void ItemIncubator::setInitialState(QObject* made) {
    if (auto* const item = qobject_cast<QQuickItem*>(made))
        prepare(*item);
}
