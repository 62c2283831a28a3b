#pragma once

#include "Observed.h"
#include "Task.h"

#include <QQmlEngine>

/// Whether the disk has no room for what the program wants to keep.
class FullDisk : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(bool, lasts)

public:
    FullDisk();

private:
    Task<> watch();

    TaskScope scope;
};
