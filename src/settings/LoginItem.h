#pragma once

#include "Observed.h"
#include "Task.h"

#include <QtQml/qqmlregistration.h>

/// Whether the desktop starts the program at login. Always shows the real state, even after a failed change.
class LoginItem : public QObject {
    Q_OBJECT
    QML_ELEMENT
    DERIVED(bool, selected)
    DERIVED(bool, busy)
    /// The last change has failed.
    DERIVED(bool, failed)

public:
    LoginItem();

    /// Reads the state again, because the desktop's settings may have changed it.
    Q_INVOKABLE void refresh();
    Q_INVOKABLE void change(bool starts);

private:
    Task<> read();
    Task<> write(bool starts);

    TaskScope scope;
};
