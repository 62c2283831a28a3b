#pragma once

#include "Task.h"

#include <QString>

// Copies only appear when they are complete, and never after their task has been cancelled.

/// Copies a file into a folder that the person has chosen, and returns the path of the copy. Never replaces a
/// file there: the copy gets a number in its name instead. `name` may come from other people.
Task<QString> copyToFolder(QString file, QString folder, QString name);

/// Returns the person's folder for downloads, and creates it if it is missing.
QString downloadFolder();

/// Copies a file to a path that the person has chosen, and replaces an existing file.
Task<> saveCopy(QString file, QString path);
