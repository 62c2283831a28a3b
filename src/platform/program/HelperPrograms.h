#pragma once

#include <QCoreApplication>

/// Returns the path of a program that users never start themselves, such as `vyn-picture`. The folder is the
/// same for an installed program and for a build.
inline QString helperProgram(const QString& name) {
    return QCoreApplication::applicationDirPath() + "/../libexec/vyn-os/" + name;
}
