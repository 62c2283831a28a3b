#pragma once

#include <QQmlComponent>
#include <QVariantMap>

/// Selects the initial properties of views that are loaded by their name.
class InitialProperties : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    /// Returns the values for which the view has a writable property. Qt reports an error for all others.
    Q_INVOKABLE QVariantMap known(QQmlComponent* view, const QVariantMap& values) const;
};
