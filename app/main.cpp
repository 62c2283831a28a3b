#include "AppStateViewModel.h"
#include "Features.h"
#include "Http.h"
#include "LocalData.h"
#include "Look.h"
#include "SingleInstance.h"

#include <QCommandLineParser>
#include <QGuiApplication>
#include <QIcon>
#include <QQmlApplicationEngine>

int main(int count, char** arguments) {
    QGuiApplication::setOrganizationName("Vyn");
    QGuiApplication::setApplicationName("vyn-os");
    QGuiApplication::setApplicationDisplayName("Vyn OS");
    QGuiApplication::setDesktopFileName("vyn-os");
    QGuiApplication application(count, arguments);
    // Messages go on to arrive; the next start brings the window back.
    QGuiApplication::setQuitOnLastWindowClosed(false);

    QCommandLineParser options;
    options.addHelpOption();
    const QCommandLineOption hidden("hidden", "Show no window yet, as at a login.");
    options.addOption(hidden);
    options.process(application);

    SingleInstance instance;
    if (!instance.begin({}))
        return 0;
    QGuiApplication::setWindowIcon(QIcon(":/icon.svg"));
    applyTypeface();

    if (const auto authority = qEnvironmentVariable("VYN_AUTHORITY"); !authority.isEmpty())
        HttpSession::trust(authority);
    AppStateViewModel model;
    model.removeLocalData = LocalData::remove;
    QObject::connect(&model, &AppStateViewModel::sessionBegan, startFeatures);
    TaskScope starting;
    starting.start(model.restore());

    QQmlApplicationEngine engine;
    engine.addImportPath("qrc:/qt/qml");
    engine.setInitialProperties(
        {{"model", QVariant::fromValue(&model)}, {"startsHidden", options.isSet(hidden)}});
    engine.load(QUrl("qrc:/qt/qml/Vyn/Program.qml"));
    if (engine.rootObjects().isEmpty())
        return 1;
    instance.activate = [&model] { Q_EMIT model.broughtBack(); };
    instance.open = [&model](const QList<QUrl>&) { Q_EMIT model.broughtBack(); };
    return application.exec();
}
