#include "PageProxy.h"

#include "FileMessages.h"
#include "Hosts.h"
#include "Log.h"
#include "PageConnection.h"

#include <QSocketNotifier>
#include <algorithm>
#include <sys/socket.h>
#include <unistd.h>

namespace {

/// Qt WebEngine opens up to 64 connections. Many more would use up the files that this program can open.
constexpr qsizetype maxConnections = 100;

/// Connections that are opened at the same time. Each of them may look up a name, and Qt looks up only 20
/// names at a time, including those for the rest of this program.
constexpr qsizetype maxOpeningConnections = 10;

} // namespace

PageProxy::PageProxy(int program)
    : program(program)
    , service("https://" + Hosts::current().content) {
    start();
}

PageProxy::~PageProxy() {
    quit();
    wait();
}

void PageProxy::run() {
    int listener[1];
    char word = 0;
    const bool hasStarted = receiveWith(listener, program, &word, 1);
    close(program);
    if (!hasStarted) {
        Log("ChatArtifact").info("The page has no network. Does the system allow user namespaces?");
        return;
    }
    QSocketNotifier waiting(listener[0], QSocketNotifier::Read);
    QObject connections;
    // Beyond the limits, connections wait in the kernel.
    const auto keepLimits = [&] {
        const auto all = connections.findChildren<PageConnection*>();
        waiting.setEnabled(all.size() < maxConnections &&
                           std::ranges::count_if(all, &PageConnection::isOpening) < maxOpeningConnections);
    };
    connect(&waiting, &QSocketNotifier::activated, &connections, [&] {
        const int page = accept4(listener[0], nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK);
        auto* const connection = new PageConnection(page, service, &connections);
        connect(connection, &PageConnection::opened, &connections, keepLimits);
        connect(connection, &QObject::destroyed, &connections, keepLimits);
        keepLimits();
    });
    exec();
    close(listener[0]);
}
