#pragma once

#include "SoftwareUpdates.h"

class QJSEngine;
class QQmlEngine;

/// Where views find the program's updater.
class ProgramUpdates : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    /// Null where the program was started from a build folder: nothing keeps that up to date.
    OBSERVED(SoftwareUpdates*, updates)

public:
    static ProgramUpdates& shared();
    static ProgramUpdates* create(QQmlEngine*, QJSEngine*);

private:
    ProgramUpdates() = default;
};
