#pragma once

#include "Task.h"

#include <QStringList>
#include <QUrl>

/// Opens an address in the person's default program, and returns false if there is none. Only opens web and
/// mail addresses, because others could make a program do more than show something.
bool openAddress(const QUrl& address);

/// Opens a file in the person's default program. Files that could do harm, such as programs, are only shown
/// in their folder. Throws if the file or a program for it is missing.
Task<> openFile(QString path);

/// Selects files in the file manager. Throws if there is no file manager.
Task<> showInFolder(QStringList paths);
