#include "Confinement.h"
#include "Messenger.h"

#include <QGuiApplication>
#include <QQmlApplicationEngine>

// Runs a page that an agent has built, apart from the program in whose window it is seen.

int main(int count, char** arguments) {
    closeInherited();
    if (!connectDisplay() || !leaveRoot() || !confine(Network::web))
        return 1;
    // The engine needs it, and can't ask for it once there is an application.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    QGuiApplication application(count, arguments);
    Messenger messenger;
    QQmlApplicationEngine engine;
    engine.setInitialProperties({{"messenger", QVariant::fromValue<QObject*>(&messenger)}});
    engine.load(QUrl("qrc:/Page.qml"));
    return engine.rootObjects().isEmpty() ? 1 : application.exec();
}
