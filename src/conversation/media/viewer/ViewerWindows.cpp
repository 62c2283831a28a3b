#include "ViewerWindows.h"

#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickWindow>

QQuickWindow* makeViewerWindow(const QString& file, const QQuickItem& beside, const QVariantMap& properties) {
    QQmlComponent component(qmlEngine(&beside), QUrl("qrc:/qt/qml/Vyn/" + file));
    // Qt crashes when it shall make what it could not load.
    auto* const made = component.isReady() ? component.createWithInitialProperties(properties) : nullptr;
    auto* const window = qobject_cast<QQuickWindow*>(made);
    if (!window)
        qCritical().noquote() << component.errorString();
    else if (beside.window())
        window->setScreen(beside.window()->screen());
    return window;
}
