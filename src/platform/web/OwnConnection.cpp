#include "OwnConnection.h"

#include <QFile>
#include <QHostAddress>
#include <arpa/inet.h>
#include <unistd.h>

bool isOwnConnection(const QHostAddress& from, quint16 fromPort, quint16 to) {
    QFile connections("/proc/net/tcp");
    if (!connections.open(QFile::ReadOnly))
        return false;
    // Somebody else can have the same port at another address of this computer. Of a connection that its
    // program has closed, the user is no longer known: only one that stands, which is state 1, can be told.
    const auto ends = QString::asprintf(" %08X:%04X %08X:%04X 01 ", htonl(from.toIPv4Address()), fromPort,
                                        htonl(INADDR_LOOPBACK), to)
                          .toLatin1();
    // The file has no size, so it is read to its end at once.
    for (const auto& line : connections.readAll().split('\n'))
        if (line.contains(ends))
            // Number, both ends, state, both queues, timer, repetitions, user
            return line.simplified().split(' ').value(7).toUInt() == getuid();
    return false;
}
