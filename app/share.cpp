#include "share.h"

#include "AppAppearance.h"
#include "DesktopEntry.h"
#include "Failure.h"
#include "Installation.h"
#include "Look.h"
#include "ShareExport.h"
#include "SharePackage.h"
#include "Version.h"
#include "Worker.h"
#include "X11Preference.h"

#include <QCommandLineParser>
#include <QFile>
#include <QGuiApplication>
#include <QIcon>
#include <QProcess>
#include <QQmlApplicationEngine>

namespace {

/// Returns the error message, or an empty string on success.
Task<QString> share(SharedThings things, std::shared_ptr<const std::atomic<bool>> isWanted) {
    const auto container = SharePackage::container();
    try {
        const auto package = co_await inBackground(
            [=] { return stageShare(things, container, [=] { return isWanted->load(); }); });
        const auto launcher = DesktopEntry::standard().launcher();
        // The launcher is only installed by the first start of the program.
        const auto program = QFile::exists(launcher) ? launcher : QCoreApplication::applicationFilePath();
        if (QProcess::startDetached(program, {SharePackage::link(package)}))
            co_return {};
        co_await inBackground([=] { SharePackage::read(package, container).discard(); });
        co_return QCoreApplication::translate("Share", "Couldn’t start Vyn OS. Open it, then try again.");
    } catch (const std::exception& failure) {
        co_return describe(failure);
    }
}

} // namespace

int shareToChats(int count, char** arguments) {
    QGuiApplication::setOrganizationName("Vyn");
    // A name of its own keeps its settings and caches apart from those of the running program.
    QGuiApplication::setApplicationName("vyn-share");
    QGuiApplication::setApplicationDisplayName("Vyn OS");
    QGuiApplication::setApplicationVersion(programVersion());
    QGuiApplication::setDesktopFileName(desktopName);
    std::optional<X11Preference> platform(std::in_place);
    QGuiApplication application(count, arguments);
    platform.reset();

    QCommandLineParser options;
    options.setApplicationDescription("Shares files, web addresses and texts to a chat of Vyn OS.");
    options.addHelpOption();
    options.addOption(QCommandLineOption("share", "Share these things."));
    const QCommandLineOption text("text", "A text that goes with the rest.", "text");
    options.addOption(text);
    options.addPositionalArgument("items", "Files and web addresses.", "[items...]");
    options.process(application);
    const SharedThings things{.text = options.value(text), .items = options.positionalArguments()};
    QGuiApplication::setWindowIcon(QIcon(":/icon.svg"));
    applyTypeface();

    QQmlApplicationEngine engine;
    engine.addImportPath("qrc:/qt/qml");
    engine.setInitialProperties({{"mode", int(AppAppearance::lastMode())}});
    engine.load(QUrl("qrc:/qt/qml/Vyn/ShareWindow.qml"));
    if (engine.rootObjects().isEmpty())
        return 1;

    const auto isWanted = std::make_shared<std::atomic<bool>>(true);
    TaskScope sharing;
    sharing.start([&]() -> Task<> {
        const auto problem = co_await share(things, isWanted);
        if (problem.isEmpty())
            QCoreApplication::quit();
        else
            engine.rootObjects().front()->setProperty("problem", problem);
    });
    const int result = QGuiApplication::exec();
    // Closing the window cancels the sharing.
    *isWanted = false;
    return result;
}
