#include "ViewEngine.h"

#include <QCoreApplication>

std::unique_ptr<QQmlEngine> makeViewEngine() {
    // Most QML functions run only a few times, so compiling them would cost more than it saves. Qt reads this
    // variable when it creates an engine. Remove it afterwards, so that programs started by this one don't
    // inherit it.
    qputenv("QV4_FORCE_INTERPRETER", "1");
    auto engine = std::make_unique<QQmlEngine>();
    qunsetenv("QV4_FORCE_INTERPRETER");
    engine->addImportPath("qrc:/qt/qml");
    QObject::connect(engine.get(), &QQmlEngine::quit, qApp, &QCoreApplication::quit, Qt::QueuedConnection);
    return engine;
}
