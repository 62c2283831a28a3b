#pragma once

#include <QtGlobal>

class QHostAddress;

/// Whether a program of this user holds the other end of a connection from that address and port to the port
/// `to`, both on this computer: its other users can connect, too.
bool isOwnConnection(const QHostAddress& from, quint16 fromPort, quint16 to);
