#include "ViewerWindows.h"

#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickWindow>

QQuickWindow* makeViewerWindow(const QString& file, const QQuickItem& beside, const QVariantMap& properties) {
    QQmlComponent component(qmlEngine(&beside), QUrl("qrc:/qt/qml/Vyn/" + file));
    // Qt crashes when it creates an object from a component that couldn't be loaded.
    auto* const made = component.isReady() ? component.createWithInitialProperties(properties) : nullptr;
    auto* const window = qobject_cast<QQuickWindow*>(made);
    if (!window)
        qCritical().noquote() << component.errorString();
    else if (beside.window())
        window->setScreen(beside.window()->screen());
    return window;
}
