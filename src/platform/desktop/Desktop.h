#pragma once

#include "Task.h"

#include <QStringList>
#include <QUrl>

/// Opens an address in the program that the person chose for it. False when there is none. Only addresses of
/// the web and of mail are opened: others could make a program do more than show something.
bool openAddress(const QUrl& address);

/// Opens a file in the program that the person chose for its kind. What could do harm, as programs do, is
/// only shown in its folder. Throws when the file or a program for it is missing.
Task<> openFile(QString path);

/// Selects files in the file manager. Throws when there is none.
Task<> showInFolder(QStringList paths);
