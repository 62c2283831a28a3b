#pragma once

#include "Observed.h"
#include "Task.h"

#include <QQmlEngine>

/// Checks regularly whether drafts and unsent messages can be saved.
class StorageProblem : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// The message for the person, or empty.
    OBSERVED(QString, words)
    /// The problem is over, but the message stays until it is dismissed.
    OBSERVED(bool, dismissible)

public:
    StorageProblem();
    Q_INVOKABLE void dismiss();

private:
    Task<> watch();
    void checkStorage();

    TaskScope scope;
};
