#pragma once

#include "Observed.h"
#include "Task.h"

#include <QQmlEngine>

/// What is wrong with the place where the program keeps what is written.
class StorageTrouble : public QObject {
    Q_OBJECT
    QML_ELEMENT
    /// For the person; empty while all is well.
    OBSERVED(QString, words)
    /// It is over, and stays until the person has seen it.
    OBSERVED(bool, dismissible)

public:
    StorageTrouble();
    Q_INVOKABLE void dismiss();

private:
    Task<> watch();
    void look();

    TaskScope scope;
};
