#include "ProgramUpdates.h"

#include <QQmlEngine>

ProgramUpdates& ProgramUpdates::shared() {
    static ProgramUpdates updates;
    return updates;
}

ProgramUpdates* ProgramUpdates::create(QQmlEngine*, QJSEngine*) {
    QJSEngine::setObjectOwnership(&shared(), QJSEngine::CppOwnership);
    return &shared();
}

#include "moc_ProgramUpdates.cpp"
