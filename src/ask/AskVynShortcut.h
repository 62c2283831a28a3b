#pragma once

#include "AppStateViewModel.h"
#include "HotKey.h"
#include "Observed.h"

#include <QtQml/qqmlregistration.h>

/// The keys that open a question to the agent in whatever window the person types.
class AskVynShortcut : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    /// The person wants them. That outlives the program.
    OBSERVED(bool, enabled)
    /// Without one, and while nobody is signed in, they are left to others.
    OBSERVED(AppStateViewModel*, model)
    /// They can't be had: another program may hold them.
    DERIVED(bool, unavailable)
    /// What the person can give keys to where only the system settings do that. Else empty.
    DERIVED(QString, command)

public:
    AskVynShortcut();

private:
    void update();
    Task<> take();

    HotKey keys;
    /// Null while nobody is signed in. Each one tries anew.
    ObservedValue<QUuid> session;
    QPropertyNotifier choice, sessionChange;
    RunningTask taking;
    TaskScope scope;
};
