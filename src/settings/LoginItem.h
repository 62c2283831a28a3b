#pragma once

#include "Observed.h"
#include "Task.h"

#include <QtQml/qqmlregistration.h>

/// Whether the desktop starts the program at login. It shows what the desktop has, also after a change that
/// did not succeed.
class LoginItem : public QObject {
    Q_OBJECT
    QML_ELEMENT
    DERIVED(bool, selected)
    DERIVED(bool, busy)
    /// The last change did not succeed.
    DERIVED(bool, failed)

public:
    LoginItem();

    /// The desktop's own settings may have changed it.
    Q_INVOKABLE void refresh();
    Q_INVOKABLE void change(bool starts);

private:
    Task<> read();
    Task<> write(bool starts);

    TaskScope scope;
};
