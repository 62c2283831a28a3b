#pragma once

#include "SoftwareUpdates.h"

class QJSEngine;
class QQmlEngine;

/// Provides the program's updater to views.
class ProgramUpdates : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    /// Null if the program was started from a build folder, which can't be updated.
    OBSERVED(SoftwareUpdates*, updates)

public:
    static ProgramUpdates& shared();
    static ProgramUpdates* create(QQmlEngine*, QJSEngine*);

private:
    ProgramUpdates() = default;
};
