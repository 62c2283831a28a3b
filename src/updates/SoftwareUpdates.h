#pragma once

#include "Log.h"
#include "Observed.h"
#include "Task.h"

#include <QtQml/qqmlregistration.h>

/// Updates the installed program, which is a package of the system, with PackageKit.
class SoftwareUpdates : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("See ProgramUpdates.")

public:
    /// `Installed` means that the program has to be restarted to use the newer version.
    enum Step { Idle, Checking, UpToDate, Downloading, Downloaded, Installing, Installed };
    Q_ENUM(Step)

    /// Whether newer versions are looked for and downloaded in the background.
    OBSERVED(bool, automatic)
    DERIVED(bool, canCheck)
    DERIVED(SoftwareUpdates::Step, step)
    /// The newest version that was found.
    DERIVED(QString, version)
    /// Why the last step has failed, or empty.
    DERIVED(QString, error)

public:
    /// Returns whether the program is installed as a package, and wasn't started from a build folder.
    static bool arePossible();

    SoftwareUpdates();

    Q_INVOKABLE void check();
    /// Call this only after the user has agreed. The system may ask for an administrator's password.
    Q_INVOKABLE void install();
    /// Ends the program and starts the newer one.
    Q_INVOKABLE void restart();

private:
    enum Mode { Manual, Background };

    void follow();
    Task<> checkDaily();
    void begin(Mode mode);
    Task<> checkForUpdate(Mode mode);
    /// Returns PackageKit's id of the newer package, or empty.
    Task<QString> findNewer(Mode mode);
    Task<> compareInstalled();
    /// Shows a notification about the update, but only once for each version.
    void announce();
    Task<> replace();
    /// Runs a check or an installation. If it fails, sets `error`, unless it runs in the background.
    Task<> runAndReport(Task<> work, Mode mode);

    Log log{"Updates"};
    /// PackageKit's id of the downloaded update, or empty.
    QString package;
    RunningTask daily;
    TaskScope scope;
};
