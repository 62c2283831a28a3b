#pragma once

#include "Task.h"

#include <QString>

// Copies appear when they are whole, and never once their task has been cancelled.

/// Copies a file into a folder that the person chose, and gives the path of the copy. Nothing there is ever
/// replaced: the copy gets a number in its name instead. The name may come from others.
Task<QString> copyToFolder(QString file, QString folder, QString name);

/// The person's folder for downloads, made where there is none yet.
QString downloadFolder();

/// Copies a file to a path that the person chose, in the place of what may be there.
Task<> saveCopy(QString file, QString path);
