#include "Files.h"
#include "Hosts.h"
#include "Http.h"
#include "Json.h"
#include "Log.h"
#include "NodeSite.h"
#include "VynCLI.h"
#include "Worker.h"

#include <QCryptographicHash>
#include <QFile>
#include <QFileInfo>
#include <QRegularExpression>
#include <QSysInfo>

namespace {

/// The release of the agent tool that the service offers.
struct Release {
    QString archive;
    QString sha256;
};
BOOST_DESCRIBE_STRUCT(Release, (), (archive, sha256))

/// An entry in Node's list of archives.
struct NodeArchive {
    QString sha256;
    QString name;
    /// The top folder in the archive.
    QString top;
};

void require(bool fits) {
    if (!fits)
        throw VynCLI::Failure(VynCLI::Failure::Kind::install);
}

QString sha256(const QString& path) {
    QFile file(path);
    QCryptographicHash hash(QCryptographicHash::Sha256);
    require(file.open(QFile::ReadOnly) && hash.addData(&file));
    return QString::fromLatin1(hash.result().toHex());
}

/// The processor's name in Node's archives; empty if there are none for it.
QString processor() {
    const auto name = QSysInfo::currentCpuArchitecture();
    return name == u"x86_64" ? "x64" : name == u"arm64" ? "arm64" : QString();
}

NodeArchive choose(const QString& list) {
    const QRegularExpression entry("([a-f0-9]{64}) +((node-v24\\.\\d+\\.\\d+-linux-" + processor() +
                                   ")\\.tar\\.gz)");
    const auto found = entry.match(list);
    require(found.hasMatch());
    return {.sha256 = found.captured(1), .name = found.captured(2), .top = found.captured(3)};
}

/// Returns whether the output of `gpgv` contains a good signature of one of the signers. The exit status of
/// `gpgv` isn't enough, because it accepts expired and revoked keys.
bool isSigned(const QString& report, const QStringList& signers) {
    bool good = false;
    for (const auto& line : report.split('\n')) {
        const auto words = line.split(' ');
        const auto status = words.value(1);
        if (status == u"NEWSIG")
            good = false;
        else if (status == u"GOODSIG")
            good = true;
        else if (status == u"VALIDSIG" && good && signers.contains(words.last()))
            return true;
    }
    return false;
}

/// A temporary folder for an installation. It is deleted once no program uses it any more.
class InstallationFolder {
public:
    explicit InstallationFolder(QString path)
        : path(std::move(path)) {}
    InstallationFolder(const InstallationFolder&) = delete;
    InstallationFolder& operator=(const InstallationFolder&) = delete;
    ~InstallationFolder() {
        const auto clear = [path = path] {
            try {
                Files::remove(path);
            } catch (const FileFailure&) {
                // A leftover folder does no harm.
            }
        };
        // The thread pool no longer exists when the program ends.
        if (auto* const threads = QThreadPool::globalInstance())
            threads->start(clear);
        else
            clear();
    }

    const QString path;
};

/// An attempt to install the agent tool. The last step moves the complete installation into place.
class Installation {
public:
    Installation(VynCLI cli, const QString& attempt)
        : cli(std::move(cli))
        , workshop(std::make_shared<InstallationFolder>(this->cli.home + "/.mac-install-" + attempt)) {}

    Task<> run() {
        co_await fetchTool();
        co_await fetchNode();
        co_await check();
    }

    /// The current step, for the log.
    const char* step = "manifest";

private:
    Task<QByteArray> read(QString address) {
        const auto response = co_await http.send({.url = QUrl(address)});
        require(response.status == 200);
        co_return response.body;
    }

    Task<> download(QString address, QString digest) {
        const auto response = co_await http.send({.url = QUrl(address), .downloadTo = archive});
        require(response.status == 200);
        require(co_await inBackground([file = archive] { return sha256(file); }) == digest);
    }

    Task<> unpack(QString folder, QStringList members = {}) {
        const QStringList arguments{"xzf", archive, "--no-same-owner", "--strip-components=1", "-C", folder};
        co_await program("/usr/bin/tar", arguments + members, 90s);
    }

    Task<QByteArray> program(QString path, QStringList arguments, std::chrono::seconds timeout) {
        return VynCLI::run(cli,
                           {.arguments = arguments, .timeout = timeout, .tool = path, .keeps = workshop});
    }

    Task<> fetchTool() {
        const auto folder = "https://" + Hosts::current().content + "/vyn-cli/beta/";
        const auto release = decodeJson<Release>(co_await read(folder + "manifest.json"));
        static const QRegularExpression name("\\A[a-zA-Z0-9][a-zA-Z0-9._-]*\\.tgz\\z");
        require(name.match(release.archive).hasMatch());

        step = "download";
        co_await inBackground([folder = package] { Files::makeFolder(folder); });
        co_await download(folder + release.archive, release.sha256);
        step = "extract";
        co_await unpack(package);
    }

    Task<> fetchNode() {
        step = "node";
        const auto folder = "https://" + NodeSite::current().host + "/dist/latest-v24.x/";
        const auto list = co_await read(folder + "SHASUMS256.txt");
        step = "signature";
        co_await checkList(list, co_await read(folder + "SHASUMS256.txt.sig"));
        step = "node";
        const auto chosen = choose(QString::fromUtf8(list));
        co_await download(folder + chosen.name, chosen.sha256);
        co_await unpack(tools, {chosen.top + "/bin/node"});
    }

    Task<> checkList(QByteArray list, QByteArray signature) {
        const auto keys = co_await read(NodeSite::current().keys);
        const auto place = workshop->path + "/list";
        co_await inBackground([=] {
            Files::writeCache(place, list);
            Files::writeCache(place + ".sig", signature);
            Files::writeCache(place + ".keys", keys);
        });
        const auto report = co_await program(
            "/usr/bin/gpgv", {"--status-fd", "1", "--keyring", place + ".keys", place + ".sig", place}, 30s);
        require(isSigned(QString::fromUtf8(report), NodeSite::current().signers));
    }

    Task<> check() {
        step = "check";
        const auto script = package + "/bin/vyn.js";
        const QFileInfo file(script);
        require(file.isFile() && file.isExecutable());
        require(!(co_await program(tools + "/bin/node", {script, "--version"}, 30s)).isEmpty());
        // Write everything to the disk first. Otherwise, a power cut could leave an incomplete installation
        // that looks complete.
        co_await program("/usr/bin/sync", {"--file-system", tools}, 90s);
        checkCancelled();
        // Another installation may have finished first.
        if (!cli.installed())
            Files::move(tools, cli.localTools());
    }

    const VynCLI cli;
    const std::shared_ptr<const InstallationFolder> workshop;
    const QString archive = workshop->path + "/cli.tgz";
    const QString tools = workshop->path + "/tools";
    const QString package = tools + "/node_modules/@vynos/vyn-cli";
    HttpSession http;
};

} // namespace

Task<> VynCLI::install(VynCLI cli) {
    if (cli.installed())
        co_return;
    const Log log("VynCLI");
    const auto attempt = QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
    Installation installation(cli, attempt);
    try {
        co_await installation.run();
    } catch (const std::exception& failure) {
        log.error("CLI setup %1 failed at %2, code %3", attempt, installation.step, codeOf(failure));
        throw Failure(Failure::Kind::install);
    }
    log.info("Installed CLI for attempt %1", attempt);
}
