#pragma once

#include "Server.h"

#include <QDateTime>
#include <QFileSystemWatcher>

namespace service {

/// Faults that somebody writes into a file while the service runs, a line each: method, path of the route,
/// kind and, if not always, how many requests it strikes:
///
///     POST /api/v1/conversations/{id}/messages handledThenCut 1
///     GET /api/v1/conversations/inbox refused
///
/// Each change of the file mends what it held before.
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
