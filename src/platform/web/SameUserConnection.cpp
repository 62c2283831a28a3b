#include "SameUserConnection.h"

#include <QFile>
#include <QHostAddress>
#include <arpa/inet.h>
#include <unistd.h>

bool isConnectionFromSameUser(const QHostAddress& from, quint16 fromPort, quint16 to) {
    QFile connections("/proc/net/tcp");
    if (!connections.open(QFile::ReadOnly))
        return false;
    // Compare both addresses, because another user may use the same port at another local address. Only
    // compare open connections (state 1): the kernel doesn't know the user of a closed one.
    const auto ends = QString::asprintf(" %08X:%04X %08X:%04X 01 ", htonl(from.toIPv4Address()), fromPort,
                                        htonl(INADDR_LOOPBACK), to)
                          .toLatin1();
    // The file reports a size of 0, so read all of it instead of single lines.
    for (const auto& line : connections.readAll().split('\n'))
        if (line.contains(ends))
            // Number, both ends, state, both queues, timer, repetitions, user
            return line.simplified().split(' ').value(7).toUInt() == getuid();
    return false;
}
