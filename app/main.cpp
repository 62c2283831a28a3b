#include "AppStateViewModel.h"
#include "AskSelection.h"
#include "DesktopEntry.h"
#include "Features.h"
#include "Files.h"
#include "Http.h"
#include "InputFixes.h"
#include "Installation.h"
#include "Look.h"
#include "OpenedAddresses.h"
#include "PendingNotificationActions.h"
#include "ProgramLocale.h"
#include "ProgramShutdown.h"
#include "ProgramUpdates.h"
#include "ProgramViews.h"
#include "QuitAction.h"
#include "ScheduledNotifications.h"
#include "ScreenScale.h"
#include "SingleInstance.h"
#include "SoftwareUpdates.h"
#include "Version.h"
#include "X11Preference.h"
#include "share.h"

#include <QCommandLineParser>
#include <QDir>
#include <QGuiApplication>
#include <QIcon>
#include <QLoggingCategory>
#include <QUrl>

namespace {

/// Installs the desktop entry, and schedules the notifications that came due while the program wasn't
/// running. Runs in the background, so that the window opens without waiting for it.
Task<> registerWithDesktop() {
    try {
        co_await inBackground([] { DesktopEntry::standard().install(); });
    } catch (const FileFailure& failure) {
        Log("Shell").error("The desktop can't be told how to start the program. Error %1", failure.code());
    }
    PendingNotificationActions::shared();
    ScheduledNotifications::shared();
}

/// The name of the action in the desktop entry.
const auto askAction = QStringLiteral("ask");

/// Converts file names from the command line to URLs.
QStringList addressesOf(const QStringList& files) {
    QStringList addresses;
    for (const auto& file : files)
        addresses += QUrl::fromUserInput(file, QDir::currentPath(), QUrl::AssumeLocalFile).toString();
    return addresses;
}

/// Whether the program was started with a file: by “Open With” in a file manager, or by dropping it on the
/// program's icon.
bool isFile(const char* argument) {
    return *argument == '/' || qstrncmp(argument, "file:", 5) == 0;
}

} // namespace

int main(int count, char** arguments) {
    if (count > 1 && (qstrcmp(arguments[1], "--share") == 0 || isFile(arguments[1])))
        return shareToChats(count, arguments);
    QGuiApplication::setOrganizationName("Vyn");
    QGuiApplication::setApplicationName(desktopName);
    QGuiApplication::setApplicationDisplayName("Vyn OS");
    QGuiApplication::setApplicationVersion(programVersion());
    QGuiApplication::setDesktopFileName(desktopName);
    // Pages of agents are rendered without a graphics card. Qt's Wayland compositor would log a warning about
    // that.
    QLoggingCategory::setFilterRules("qt.waylandcompositor.hardwareintegration=false");
    std::optional<X11Preference> platform(std::in_place);
    QGuiApplication application(count, arguments);
    platform.reset();
    useFormats(chosenFormats());
    // The program keeps running in the background to receive messages. Starting it again shows the window.
    QGuiApplication::setQuitOnLastWindowClosed(false);

    QCommandLineParser options;
    options.addHelpOption();
    const QCommandLineOption hidden("hidden", "Show no window yet, as at a login.");
    options.addOption(hidden);
    const QCommandLineOption ask("ask", "Ask the agent about the selected text, or about these files.");
    options.addOption(ask);
    options.addOption(QCommandLineOption("share", "Share files, web addresses and texts to a chat."));
    options.addPositionalArgument("addresses", "Addresses of this program to open.", "[addresses...]");
    options.process(application);
    const bool asks = options.isSet(ask);
    const auto addresses = asks ? addressesOf(options.positionalArguments()) : options.positionalArguments();
    const bool isLogin = options.isSet(hidden) && !asks;
    const bool startsHidden = asks || (isLogin && addresses.isEmpty());

    std::optional<SingleInstance> instance(std::in_place);
    if (!instance->begin(addresses, isLogin, asks ? askAction : QString()))
        return 0;
    QGuiApplication::setWindowIcon(QIcon(":/icon.svg"));
    applyTypeface();
    installInputFixes();
    exportQuitAction();
    const ScreenScale scale;
    std::optional<SoftwareUpdates> updates;
    if (SoftwareUpdates::arePossible())
        ProgramUpdates::shared().updates = &updates.emplace();
    std::optional<ProgramViews> views(std::in_place);

    if (const auto authority = qEnvironmentVariable("VYN_AUTHORITY"); !authority.isEmpty())
        HttpSession::trust(authority);
    AppStateViewModel model;
    QObject::connect(&model, &AppStateViewModel::sessionBegan, startFeatures);
    // Removes the reminders of the account that was signed in. The next session schedules its own.
    QObject::connect(&model, &AppStateViewModel::sessionEnded,
                     [] { ScheduledNotifications::shared().withdrawAll(); });
    TaskScope starting;
    starting.start(model.restore());
    starting.start(registerWithDesktop());
    ProgramShutdown::shared().quitOnSignals();
    if (!views->open(model, startsHidden))
        return 1;

    const auto open = [](const QStringList& addresses) {
        for (const auto& address : addresses)
            Q_EMIT OpenedAddresses::shared().opened(address);
    };
    if (asks)
        starting.start(askAboutSelection(model, addresses));
    else
        open(addresses);
    instance->activate = [&model] { Q_EMIT model.activationRequested(); };
    instance->open = [&model, open](const QStringList& addresses) {
        Q_EMIT model.activationRequested();
        open(addresses);
    };

    instance->act = [&](const QString& action, const QStringList& files) {
        if (action == askAction)
            starting.start(askAboutSelection(model, files));
    };
    instance->serve();

    const int result = application.exec();
    // From here on, a new start of the program runs on its own instead of activating this one.
    instance.reset();
    // The views use the model, so they are deleted first.
    views.reset();
    ProgramShutdown::shared().finish();
    return result;
}
