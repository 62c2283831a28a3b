#include "OwnConnection.h"

#include <QFile>
#include <arpa/inet.h>
#include <unistd.h>

bool isOwnConnection(quint16 from, quint16 to) {
    QFile connections("/proc/net/tcp");
    if (!connections.open(QFile::ReadOnly))
        return false;
    const auto address = htonl(INADDR_LOOPBACK);
    const auto ends = QString::asprintf(" %08X:%04X %08X:%04X ", address, from, address, to).toLatin1();
    // The file has no size, so it is read to its end at once.
    for (const auto& line : connections.readAll().split('\n'))
        if (line.contains(ends))
            // Number, both ends, state, both queues, timer, repetitions, user
            return line.simplified().split(' ').value(7).toUInt() == getuid();
    return false;
}
