#include "Areas.h"
#include "Service.h"

#include <QCryptographicHash>
#include <QProcess>

namespace service {

namespace {

const QString archiveName = "vyn-cli.tgz";

/// The tool's files as an archive, which is created on first use.
const QByteArray& archive() {
    static const auto packed = [] {
        QProcess tar;
        tar.start("tar", {"cz", "--owner=0", "--group=0", "-C", SERVICE_FOLDER, "vyn-cli"});
        tar.waitForFinished();
        return tar.readAllStandardOutput();
    }();
    return packed;
}

} // namespace

void serveAgentTool(Service& service) {
    service.server.route("GET", "/vyn-cli/beta/manifest.json", [](const Request&, const Reply& reply) {
        const auto hash = QCryptographicHash::hash(archive(), QCryptographicHash::Sha256).toHex();
        reply.json(QJsonObject{{"archive", archiveName}, {"sha256", QString::fromLatin1(hash)}});
    });
    service.server.route(
        "GET", "/vyn-cli/beta/" + archiveName.toUtf8(),
        [](const Request&, const Reply& reply) { reply.bytes(archive(), "application/gzip"); });
}

} // namespace service
