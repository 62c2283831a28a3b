#include "AppStateViewModel.h"
#include "Http.h"
#include "Look.h"

#include <QGuiApplication>
#include <QIcon>
#include <QQmlApplicationEngine>

int main(int count, char** arguments) {
    QGuiApplication::setOrganizationName("Vyn");
    QGuiApplication::setApplicationName("vyn-os");
    QGuiApplication::setApplicationDisplayName("Vyn OS");
    QGuiApplication::setDesktopFileName("vyn-os");
    QGuiApplication application(count, arguments);
    QGuiApplication::setWindowIcon(QIcon(":/icon.svg"));
    applyTypeface();

    if (const auto authority = qEnvironmentVariable("VYN_AUTHORITY"); !authority.isEmpty())
        HttpSession::trust(authority);
    AppStateViewModel model;
    TaskScope starting;
    starting.start(model.restore());

    QQmlApplicationEngine engine;
    engine.addImportPath("qrc:/qt/qml");
    engine.setInitialProperties({{"model", QVariant::fromValue(&model)}});
    engine.load(QUrl("qrc:/qt/qml/Vyn/Program.qml"));
    return engine.rootObjects().isEmpty() ? 1 : application.exec();
}
