#pragma once

#include <QtGlobal>

class QHostAddress;

/// Whether the program at the other end of a local connection belongs to the same user. The connection comes
/// from this address and port, and goes to the port `to`. Other users of the computer can connect, too.
bool isConnectionFromSameUser(const QHostAddress& from, quint16 fromPort, quint16 to);
