#pragma once

#include <QUrl>

/// Opens an address in the program that the person chose for it. False when there is none. Only https, http
/// on this computer, mailto and files are opened.
bool openAddress(const QUrl& address);
