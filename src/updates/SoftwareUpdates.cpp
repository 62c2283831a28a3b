#include "SoftwareUpdates.h"

#include "Clock.h"
#include "DesktopNotifications.h"
#include "KeyValueStore.h"
#include "PackageKit.h"
#include "ProgramShutdown.h"
#include "ProgramWindows.h"
#include "Version.h"

#include <QCoreApplication>
#include <algorithm>

namespace {

const auto automaticKey = QStringLiteral("automaticUpdates");
const auto announcedKey = QStringLiteral("announcedUpdate");
const auto packageName = QStringLiteral("vyn-os");
/// The id of the notification about a newer version.
const auto noticeId = QStringLiteral("software-update");

// Flags of PackageKit's calls
constexpr qulonglong noFilter = 0;
constexpr qulonglong onlyInstalled = 1 << 2;
constexpr qulonglong onlyTrusted = 1 << 1;
constexpr qulonglong onlyDownload = 1 << 3;

/// Returns the id of this program's package, or empty if the list doesn't contain it.
QString own(const QStringList& packages) {
    const auto found = std::ranges::find_if(
        packages, [](const auto& package) { return package.startsWith(packageName + ';'); });
    return found == packages.end() ? QString() : *found;
}

QString versionOf(const QString& package) {
    return package.section(';', 1, 1);
}

void show(const QString& title, const QString& body) {
    DesktopNotifications::shared().show({.id = noticeId, .title = title, .body = body});
}

} // namespace

bool SoftwareUpdates::arePossible() {
    return QCoreApplication::applicationDirPath() == u"/usr/bin";
}

SoftwareUpdates::SoftwareUpdates() {
    canCheck.setBinding([this] { return step != Checking && step != Downloading && step != Installing; });
    automatic = KeyValueStore::standard().value<bool>(automaticKey).value_or(true);
    automatic.onChange(this, [this] {
        KeyValueStore::standard().setValue(automaticKey, automatic.value());
        follow();
    });
    connect(&DesktopNotifications::shared(), &DesktopNotifications::answered, this,
            [](const DesktopNotification& notification) {
                if (notification.id == noticeId)
                    ProgramWindows::shared().openSettings("general");
            });
    log.info("Starting updater for build %1", buildNumber());
    follow();
}

void SoftwareUpdates::follow() {
    daily.reset();
    if (automatic)
        daily = scope.start(checkDaily());
}

Task<> SoftwareUpdates::checkDaily() {
    // Don't slow down the start of the program, or the login.
    co_await sleepFor(1min);
    for (;; co_await sleepFor(24h))
        begin(Background);
}

void SoftwareUpdates::check() {
    begin(Manual);
}

void SoftwareUpdates::begin(Mode mode) {
    // An installed update only needs a restart.
    if (!canCheck || (mode == Background && step == Installed))
        return;
    step = Checking;
    scope.start(runAndReport(checkForUpdate(mode), mode));
}

void SoftwareUpdates::install() {
    if (step != Downloaded)
        return;
    step = Installing;
    scope.start(runAndReport(replace(), Manual));
}

void SoftwareUpdates::restart() {
    ProgramShutdown::shared().startAgain();
}

Task<> SoftwareUpdates::checkForUpdate(Mode mode) {
    log.info("Checking for updates. Mode %1", int(mode));
    // If a check in the background fails, a downloaded update can still be installed.
    if (mode == Manual)
        package.clear();
    const auto newer = co_await findNewer(mode);
    package.clear();
    if (newer.isEmpty()) {
        log.info("No newer compatible build");
        co_await compareInstalled();
        if (mode == Background && step == Installed)
            show(tr("A new version of Vyn OS is installed"),
                 tr("Restart Vyn OS to use version %1.").arg(version));
        co_return;
    }
    version = versionOf(newer);
    log.info("Update available. Build %1", version.value());
    step = Downloading;
    co_await PackageKit::run(
        {.method = "UpdatePackages", .arguments = {onlyTrusted | onlyDownload, QStringList(newer)}});
    log.info("Downloaded build %1", version.value());
    package = newer;
    step = Downloaded;
    if (mode == Background)
        announce();
}

Task<QString> SoftwareUpdates::findNewer(Mode mode) {
    std::exception_ptr unread;
    try {
        // The desktop refreshes the package lists, too, so once a day is enough for checks in the background.
        // The limit is below 24 hours, because our own last refresh is slightly younger than a day.
        if (mode == Manual || co_await PackageKit::timeSinceRefresh() > 23h)
            co_await PackageKit::run(
                {.method = "RefreshCache", .arguments = {false}, .mayAsk = mode == Manual});
    } catch (const PackageKit::TransactionFailure&) {
        // The error may only concern the repository of another program.
        unread = std::current_exception();
    }
    const auto newer = own(co_await PackageKit::run({.method = "GetUpdates", .arguments = {noFilter}}));
    if (newer.isEmpty() && unread)
        std::rethrow_exception(unread);
    co_return newer;
}

/// Detects a newer version that was installed while this program was running, for example by the desktop.
Task<> SoftwareUpdates::compareInstalled() {
    version = versionOf(own(co_await PackageKit::run(
        {.method = "Resolve", .arguments = {onlyInstalled, QStringList(packageName)}})));
    // `version` is empty if the package was removed.
    const bool isOurs =
        version.value().isEmpty() || version.value() == programVersion() + '+' + buildNumber();
    step = isOurs ? UpToDate : Installed;
}

void SoftwareUpdates::announce() {
    auto& defaults = KeyValueStore::standard();
    if (defaults.value<QString>(announcedKey) == version.value())
        return;
    defaults.setValue(announcedKey, version.value());
    show(tr("A new version of Vyn OS is ready"), tr("Install version %1 in Settings.").arg(version));
}

Task<> SoftwareUpdates::replace() {
    log.info("Installing build %1", version.value());
    co_await PackageKit::run(
        {.method = "UpdatePackages", .arguments = {onlyTrusted, QStringList(package)}, .mayAsk = true});
    step = Installed;
}

Task<> SoftwareUpdates::runAndReport(Task<> work, Mode mode) {
    error = QString();
    try {
        co_await std::move(work);
        log.info("Update check completed");
        co_return;
    } catch (const Failure& failure) {
        QString reason;
        if (failure.code() == PackageKit::TransactionFailure::notAuthorized) {
            log.info("Update cancelled");
            // PackageKit reports the same error whether the user has cancelled or couldn't be asked.
            reason = tr("This needs an administrator’s permission.");
        } else {
            log.error("Update check ended. %1 %2", nameOf(failure), codeOf(failure));
            reason = tr("Your system can’t install updates right now. Try again later.");
        }
        if (mode == Manual)
            error = reason;
    }
    // A downloaded update can still be installed.
    step = package.isEmpty() ? Idle : Downloaded;
}

#include "moc_SoftwareUpdates.cpp"
