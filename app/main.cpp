#include "AppStateViewModel.h"
#include "DesktopEntry.h"
#include "EarlyAnswers.h"
#include "Features.h"
#include "Files.h"
#include "Http.h"
#include "LocalData.h"
#include "Look.h"
#include "OpenedAddresses.h"
#include "ProgramEnd.h"
#include "ProgramViews.h"
#include "ScheduledNotifications.h"
#include "SingleInstance.h"
#include "Version.h"

#include <QCommandLineParser>
#include <QGuiApplication>
#include <QIcon>

namespace {

/// What the desktop has to know of the program, and what the program has missed of the desktop's time. The
/// window does not wait for it.
Task<> settle() {
    try {
        co_await inBackground([] { DesktopEntry::standard().install(); });
    } catch (const FileFailure& failure) {
        Log("Shell").error("The desktop can't be told how to start the program. Error %1", failure.code());
    }
    EarlyAnswers::shared();
    ScheduledNotifications::shared();
}

} // namespace

int main(int count, char** arguments) {
    QGuiApplication::setOrganizationName("Vyn");
    QGuiApplication::setApplicationName("vyn-os");
    QGuiApplication::setApplicationDisplayName("Vyn OS");
    QGuiApplication::setApplicationVersion(programVersion());
    QGuiApplication::setDesktopFileName("vyn-os");
    QGuiApplication application(count, arguments);
    // Messages go on to arrive; the next start brings the window back.
    QGuiApplication::setQuitOnLastWindowClosed(false);

    QCommandLineParser options;
    options.addHelpOption();
    const QCommandLineOption hidden("hidden", "Show no window yet, as at a login.");
    options.addOption(hidden);
    options.addPositionalArgument("addresses", "Addresses of this program to open.", "[addresses...]");
    options.process(application);
    const auto addresses = options.positionalArguments();
    const bool startsHidden = options.isSet(hidden) && addresses.isEmpty();

    std::optional<SingleInstance> instance(std::in_place);
    if (!instance->begin(addresses, startsHidden))
        return 0;
    QGuiApplication::setWindowIcon(QIcon(":/icon.svg"));
    applyTypeface();
    std::optional<ProgramViews> views(std::in_place);

    if (const auto authority = qEnvironmentVariable("VYN_AUTHORITY"); !authority.isEmpty())
        HttpSession::trust(authority);
    AppStateViewModel model;
    model.removeLocalData = LocalData::remove;
    QObject::connect(&model, &AppStateViewModel::sessionBegan, startFeatures);
    // Nobody reads what another account is reminded of. Those of the new one are set a moment later.
    QObject::connect(&model, &AppStateViewModel::sessionEnded,
                     [] { ScheduledNotifications::shared().withdrawAll(); });
    TaskScope starting;
    starting.start(model.restore());
    starting.start(settle());
    ProgramEnd::shared().followSignals();
    if (!views->open(model, startsHidden))
        return 1;

    const auto open = [](const QStringList& addresses) {
        for (const auto& address : addresses)
            Q_EMIT OpenedAddresses::shared().opened(address);
    };
    open(addresses);
    instance->activate = [&model] { Q_EMIT model.broughtBack(); };
    instance->open = [&model, open](const QStringList& addresses) {
        Q_EMIT model.broughtBack();
        open(addresses);
    };

    const int result = application.exec();
    // A start from now on is a new program.
    instance.reset();
    // They show the model.
    views.reset();
    ProgramEnd::shared().finish();
    return result;
}
