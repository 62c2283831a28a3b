#include "SampleWorld.h"
#include "Service.h"
#include "WrittenFaults.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QDir>
#include <QSaveFile>
#include <QStandardPaths>
#include <QTextStream>

namespace {

/// The environment variables for clients, in the syntax of a shell.
QByteArray environmentFor(const Service& service) {
    const auto& server = service.server;
    QString text;
    const auto add = [&](const char* name, QString value) {
        text += QStringLiteral("export %1='%2'\n").arg(name, value.replace("'", "'\\''"));
    };
    add("VYN_API_HOST", server.host());
    add("VYN_WEB_HOST", server.host());
    add("VYN_CONTENT_HOST", server.host());
    add("VYN_AUTHORITY", server.authority());
    add("VYN_RUNTIME_HOST", server.host());
    add("VYN_RUNTIME_KEYS", service.node.keys());
    add("VYN_RUNTIME_SIGNERS", service.node.signer());
    // Lets the agent tool, which the client starts, trust the service's certificate.
    add("NODE_EXTRA_CA_CERTS", server.authority());
    return text.toUtf8();
}

void write(const QString& path, const QByteArray& content) {
    QSaveFile file(path);
    if (!file.open(QFile::WriteOnly) || file.write(content) != content.size() || !file.commit())
        throw std::runtime_error("Can't write " + path.toStdString());
}

void run(const QString& folder, quint16 port) {
    // Use this folder for uploads, because the system's folder for temporary files may be small or full.
    qputenv("TMPDIR", QFile::encodeName(folder));
    Service service(folder, port);
    service::populate(service);
    if (const auto caller = QCoreApplication::applicationDirPath() + "/vyn-caller"; QFile::exists(caller))
        service.voices.program = caller;
    QTextStream output(stdout);
    service.sendCode = [&](const QString& email, const QString& code) {
        output << "Code for " << email << ": " << code << Qt::endl;
    };
    const service::WrittenFaults faults(service.server, folder + "/faults");
    write(folder + "/environment", environmentFor(service));
    output << "Listening on https://" << service.server.host() << "\nTo approve a QR code, open https://"
           << service.server.host() << "/device" << Qt::endl;
    QCoreApplication::exec();
}

} // namespace

int main(int count, char** arguments) {
    QCoreApplication application(count, arguments);
    application.setApplicationName("vyn-service");

    QCommandLineParser options;
    options.setApplicationDescription("A local replacement for the hosted service.");
    options.addHelpOption();
    const QCommandLineOption port("port", "Port to listen on; 0 takes a free one.", "number", "0");
    const QCommandLineOption state("state", "Folder for the certificate and the data.", "folder",
                                   QStandardPaths::writableLocation(QStandardPaths::AppLocalDataLocation));
    options.addOptions({port, state});
    options.process(application);

    try {
        run(QDir(options.value(state)).absolutePath(), options.value(port).toUShort());
    } catch (const std::exception& error) {
        QTextStream(stderr) << error.what() << '\n';
        return 1;
    }
    return 0;
}
