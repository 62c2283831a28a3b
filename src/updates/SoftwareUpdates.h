#pragma once

#include "Log.h"
#include "Observed.h"
#include "Task.h"

#include <QtQml/qqmlregistration.h>

/// Keeps the installed program up to date, as a package of the system.
class SoftwareUpdates : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("See ProgramUpdates.")

public:
    /// `Installed`: the program has to be started again to become the newer one.
    enum Step { Idle, Checking, UpToDate, Downloading, Downloaded, Installing, Installed };
    Q_ENUM(Step)

    /// Whether newer versions are looked for and downloaded in the background.
    OBSERVED(bool, automatic)
    DERIVED(bool, canCheck)
    DERIVED(SoftwareUpdates::Step, step)
    /// Of the newest one that was found.
    DERIVED(QString, version)
    /// Why the last step has not worked; else empty.
    DERIVED(QString, error)

public:
    /// Whether this program is the system's package, and was not started from a build folder.
    static bool arePossible();

    SoftwareUpdates();

    Q_INVOKABLE void check();
    /// When the person has agreed. The system may ask for an administrator's password.
    Q_INVOKABLE void install();
    /// Ends the program and starts the newer one.
    Q_INVOKABLE void restart();

private:
    enum Mode { Asked, Background };

    void follow();
    Task<> checkDaily();
    void begin(Mode mode);
    Task<> look(Mode mode);
    /// As the system names it; empty for none.
    Task<QString> findNewer(Mode mode);
    Task<> compareInstalled();
    /// Once for each version: nobody has asked for it.
    void announce();
    Task<> replace();
    /// Looks or replaces, with what is to be said of its end to whoever has asked.
    Task<> attempt(Task<> work, Mode mode);

    Log log{"Updates"};
    /// The newer one, once it lies ready.
    QString package;
    QPropertyNotifier change;
    RunningTask daily;
    TaskScope scope;
};
