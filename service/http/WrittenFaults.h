#pragma once

#include "Server.h"

#include <QDateTime>
#include <QFileSystemWatcher>

namespace service {

/// Reads faults from a file that can be edited while the service runs. Each line contains the method and path
/// of a route, the kind of fault, and optionally the number of requests that are affected:
///
///     POST /api/v1/conversations/{id}/messages handledThenCut 1
///     GET /api/v1/conversations/inbox refused
///
/// When the file changes, its previous faults end.
class WrittenFaults {
public:
    WrittenFaults(Server& server, QString file);

private:
    void read();

    Server& server;
    const QString file;
    QDateTime written;
    std::vector<std::pair<QByteArray, QByteArray>> routes;
    QFileSystemWatcher watcher;
};

} // namespace service
