#pragma once

#include "Log.h"
#include "Observed.h"
#include "Session.h"
#include "VynCLI.h"

#include <QtQml/qqmlregistration.h>

/// Prepares this computer for running agents of the account: installs the agent tool and signs in to it.
/// There is one object for each account, which `LocalSetupView` shows.
class LocalSetup : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It belongs to a session.")

public:
    enum Stage { Checking, Install, Installing, Login, SigningIn, Ready };
    Q_ENUM(Stage)

    DERIVED(Stage, stage)
    /// Why the last attempt has failed, or empty.
    DERIVED(QString, error)

    LocalSetup(VynCLI cli, Session session);

    // These do nothing while one of them is running.
    Q_INVOKABLE void check();
    Q_INVOKABLE void install();
    Q_INVOKABLE void signIn();
    /// Cancels the installation or the sign-in, which then cleans up after itself.
    Q_INVOKABLE void cancel();

Q_SIGNALS:
    /// Emitted after a cancellation, so that visible views check the status again.
    void cancelled();

private:
    void start(Stage begun);
    Task<> run(Stage begun);
    Task<> performStage(Stage begun);
    Stage firstStage() const;

    const VynCLI cli;
    const Session session;
    const Log log{"VynCLI"};
    RunningTask task;
    TaskScope scope;
};
