#pragma once

#include <QtGlobal>

/// Whether a program of this user holds the port `from` of a connection to the port `to`, both on this
/// computer: its other users can connect, too.
bool isOwnConnection(quint16 from, quint16 to);
