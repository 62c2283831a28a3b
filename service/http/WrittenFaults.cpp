#include "WrittenFaults.h"

#include <QFile>
#include <QFileInfo>
#include <map>

namespace service {

namespace {

const std::map<QByteArray, Fault::Kind> kinds{
    {"refused", Fault::refused},
    {"held", Fault::held},
    {"delayed", Fault::delayed},
    {"cut", Fault::cut},
    {"handledThenCut", Fault::handledThenCut},
    {"uploadCut", Fault::uploadCut},
    {"truncated", Fault::truncated},
    {"garbage", Fault::garbage},
    {"dripped", Fault::dripped},
};

} // namespace

WrittenFaults::WrittenFaults(Server& server, QString file)
    : server(server)
    , file(std::move(file)) {
    // The folder reports a new file, and the file reports changes of its content.
    watcher.addPath(QFileInfo(this->file).path());
    QObject::connect(&watcher, &QFileSystemWatcher::directoryChanged, &watcher, [this] { read(); });
    QObject::connect(&watcher, &QFileSystemWatcher::fileChanged, &watcher, [this] { read(); });
    read();
}

void WrittenFaults::read() {
    const auto time = QFileInfo(file).lastModified();
    if (time == written)
        return;
    written = time;
    watcher.addPath(file);
    for (const auto& [method, path] : std::exchange(routes, {}))
        server.removeFault(method, path);
    QFile content(file);
    if (!content.open(QFile::ReadOnly))
        return;
    for (const auto& line : content.readAll().split('\n')) {
        const auto words = line.simplified().split(' ');
        if (words.size() < 3)
            continue;
        const auto kind = kinds.find(words[2]);
        if (kind == kinds.end() || !server.answers(words[0], words[1])) {
            qWarning("No such fault: %s", line.data());
            continue;
        }
        server.fault(words[0], words[1],
                     {.kind = kind->second,
                      .status = 503,
                      .span = std::chrono::seconds(5),
                      .times = words.size() > 3 ? words[3].toInt() : Fault::always});
        routes.emplace_back(words[0], words[1]);
    }
}

} // namespace service
