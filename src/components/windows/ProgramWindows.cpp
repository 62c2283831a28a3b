#include "ProgramWindows.h"

#include <QQmlEngine>

ProgramWindows& ProgramWindows::shared() {
    static ProgramWindows windows;
    return windows;
}

ProgramWindows* ProgramWindows::create(QQmlEngine*, QJSEngine*) {
    QJSEngine::setObjectOwnership(&shared(), QJSEngine::CppOwnership);
    return &shared();
}

#include "moc_ProgramWindows.cpp"
