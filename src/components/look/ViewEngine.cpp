#include "ViewEngine.h"

#include <QCoreApplication>

std::unique_ptr<QQmlEngine> makeViewEngine() {
    // Most functions of the views run a few times only: to turn them into machine code costs more than it
    // saves. Qt asks for this when it makes an engine. Programs that this one starts decide for themselves.
    qputenv("QV4_FORCE_INTERPRETER", "1");
    auto engine = std::make_unique<QQmlEngine>();
    qunsetenv("QV4_FORCE_INTERPRETER");
    engine->addImportPath("qrc:/qt/qml");
    QObject::connect(engine.get(), &QQmlEngine::quit, qApp, &QCoreApplication::quit, Qt::QueuedConnection);
    return engine;
}
