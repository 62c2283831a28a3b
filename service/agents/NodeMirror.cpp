#include "NodeMirror.h"

#include <QCryptographicHash>
#include <QDir>
#include <QProcess>

namespace service {

namespace {

const QByteArray route = "/dist/latest-v24.x/";
const QString listName = "SHASUMS256.txt";
const QString keysName = "keys.gpg";

QByteArray elsewhere(const QString& file) {
    if (file == keysName)
        return "https://raw.githubusercontent.com/nodejs/release-keys/main/gpg-only-active-keys/pubring.kbx";
    return "https://nodejs.org" + route + file.toUtf8();
}

} // namespace

NodeMirror::NodeMirror(Server& server, const Certificate& certificate, const QString& folder)
    : folder(folder.isEmpty() ? folder : folder + "/node")
    , server(server)
    , signature(certificate) {
    server.route("GET", route + "{file}", [this](const Request& request, const Reply& reply) {
        answer(request.segment("file"), reply);
    });
}

QString NodeMirror::keys() const {
    return "https://" + server.host() + route + keysName;
}

void NodeMirror::answer(const QString& file, const Reply& reply) {
    if (file == listName && !list)
        findArchive();
    if (file != listName || list || folder.isEmpty())
        return send(file, reply);
    waiting.push_back(reply);
    if (waiting.size() == 1)
        fetch();
}

void NodeMirror::findArchive() {
    if (folder.isEmpty())
        return;
    const auto archives = QDir(folder).entryList({"node-v24.*.tar.gz"}, QDir::Files);
    if (archives.isEmpty())
        return;
    QFile archive(folder + '/' + archives.last());
    QCryptographicHash hash(QCryptographicHash::Sha256);
    if (archive.open(QFile::ReadOnly) && hash.addData(&archive))
        list = hash.result().toHex() + "  " + archives.last().toUtf8() + '\n';
}

void NodeMirror::fetch() {
    QDir().mkpath(folder);
    auto* const process = new QProcess(this);
    process->setProcessChannelMode(QProcess::ForwardedErrorChannel);
    connect(process, &QProcess::finished, this, [this, process] {
        process->deleteLater();
        findArchive();
        for (const auto& reply : std::exchange(waiting, {}))
            send(listName, reply);
    });
    process->start(SERVICE_FOLDER "/fetch-node", {folder});
}

void NodeMirror::send(const QString& file, const Reply& reply) const {
    if (!list && folder.isEmpty())
        reply.refuse(404, "There is no Node.js here.");
    else if (!list)
        reply.send({.status = 302, .headers = {{"Location", elsewhere(file)}}});
    else if (file == listName)
        reply.bytes(*list, "text/plain");
    else if (file == listName + ".sig")
        reply.bytes(signature.sign(*list), "application/octet-stream");
    else if (file == keysName)
        reply.bytes(signature.keyring(), "application/octet-stream");
    else if (list->contains("  " + file.toUtf8() + '\n'))
        reply.file(folder + '/' + file, "application/gzip");
    else
        reply.refuse(404, "There is no such file.");
}

} // namespace service
