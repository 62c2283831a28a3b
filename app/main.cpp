#include "Look.h"

#include <QGuiApplication>
#include <QQmlApplicationEngine>

int main(int count, char** arguments) {
    QGuiApplication application(count, arguments);
    applyTypeface();
    QQmlApplicationEngine engine;
    engine.addImportPath("qrc:/qt/qml");
    engine.load(QUrl("qrc:/qt/qml/Vyn/Main.qml"));
    return engine.rootObjects().isEmpty() ? 1 : application.exec();
}
