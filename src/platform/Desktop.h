#pragma once

#include <QUrl>

/// Opens an address in the program that the person chose for it. False when there is none. Only addresses of
/// the web and of mail and files are opened: others could make a program do more than show something.
bool openAddress(const QUrl& address);
