#pragma once

#include "AppStateViewModel.h"
#include "GlobalShortcut.h"
#include "Observed.h"

#include <QtQml/qqmlregistration.h>

/// The global shortcut that opens the panel for a question to the agent.
class AskVynShortcut : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    /// Whether the person wants to use the shortcut. This is a stored setting.
    OBSERVED(bool, enabled)
    /// The shortcut is only registered if there is a model, and only while an account is signed in.
    OBSERVED(AppStateViewModel*, model)
    /// Whether the shortcut couldn't be registered, for example because another program uses it.
    DERIVED(bool, unavailable)
    /// On desktops where only the system settings can add global shortcuts, the command to enter there;
    /// otherwise empty.
    DERIVED(QString, command)

public:
    AskVynShortcut();

private:
    void update();
    Task<> registerShortcut();

    GlobalShortcut keys;
    /// The id of the current session, or null. Each session tries to register the shortcut again.
    ObservedValue<QUuid> session;
    RunningTask taking;
    TaskScope scope;
};
