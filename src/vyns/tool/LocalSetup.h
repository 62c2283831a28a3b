#pragma once

#include "Log.h"
#include "Observed.h"
#include "Session.h"
#include "VynCLI.h"

#include <QtQml/qqmlregistration.h>

/// Makes this computer ready to run agents of the account: the agent tool gets installed and signed in. There
/// is one for each account; `LocalSetupView` shows it.
class LocalSetup : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It belongs to a session.")

public:
    enum Stage { Checking, Install, Installing, Login, SigningIn, Ready };
    Q_ENUM(Stage)

    DERIVED(Stage, stage)
    /// Why the last attempt has failed.
    DERIVED(QString, error)

    LocalSetup(VynCLI cli, Session session);

    // Nothing happens while one of them is at work.
    Q_INVOKABLE void check();
    Q_INVOKABLE void install();
    Q_INVOKABLE void signIn();
    /// What has begun leaves nothing behind.
    Q_INVOKABLE void cancel();

Q_SIGNALS:
    /// Views that are still shown check again.
    void cancelled();

private:
    void start(Stage begun);
    Task<> run(Stage begun);
    Task<> act(Stage begun);
    Stage unready() const;

    const VynCLI cli;
    const Session session;
    const Log log{"VynCLI"};
    RunningTask task;
    TaskScope scope;
};
