#include "Awaiting.h"
#include "CapturedLog.h"
#include "Files.h"
#include "NodeSite.h"
#include "TestService.h"
#include "VynCLI.h"

#include <QDir>
#include <QProcess>
#include <QRegularExpression>
#include <QTemporaryDir>
#include <gmock/gmock.h>

using service::Fault;
using testing::ElementsAre;

namespace {

const QByteArray release = "/vyn-cli/beta/";
const QByteArray site = "/dist/latest-v24.x/{file}";

class ToolInstallTest : public testing::Test {
protected:
    ToolInstallTest() {
        service.node.folder = folder.filePath("site");
        offerNode("#!/bin/sh\necho 0.1.0\n");
        NodeSite::current() = {
            .host = service.server.host(), .keys = service.node.keys(), .signers = {service.node.signer()}};
    }

    /// Offers a shell script instead of the real Node.js.
    void offerNode(const QByteArray& program) const {
        const auto name =
            "node-v24.1.0-linux-" + QString(QSysInfo::currentCpuArchitecture() == "arm64" ? "arm64" : "x64");
        const auto bin = folder.filePath(name) + "/bin";
        Files::makeFolder(bin);
        Files::makeFolder(service.node.folder);
        Files::write(bin + "/node", program);
        QFile::setPermissions(bin + "/node", QFile::ReadOwner | QFile::ExeOwner);
        QProcess::execute("tar",
                          {"czf", service.node.folder + '/' + name + ".tar.gz", "-C", folder.path(), name});
    }
    void offer(const QByteArray& manifest) {
        service.server.fault("GET", release + "manifest.json",
                             {.kind = Fault::refused, .status = 200, .body = manifest});
    }
    QByteArray read(const QByteArray& path) const {
        return await(HttpSession().send({.url = QUrl("https://" + service.server.host() + path)})).body;
    }
    /// Returns the step at which the installation fails, or an empty text if it works.
    QString failure() const {
        const CapturedLog log("VynCLI");
        try {
            await(VynCLI::install(cli));
            return {};
        } catch (const VynCLI::Failure& failure) {
            EXPECT_EQ(failure.kind, VynCLI::Failure::Kind::install);
        }
        EXPECT_EQ(log.lines().size(), 1);
        return QRegularExpression("failed at (\\w+), code").match(log.lines().first()).captured(1);
    }
    /// The names of the files in the agent tool's folder.
    QStringList files() const {
        return QDir(cli.home).entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot);
    }

    const QTemporaryDir folder;
    const VynCLI cli{folder.filePath(".vyn")};
    TestService service;
};

} // namespace

TEST_F(ToolInstallTest, InstallsTheToolOnlyOnce) {
    EXPECT_FALSE(cli.installed());
    EXPECT_EQ(failure(), "");
    EXPECT_TRUE(cli.installed());
    EVENTUALLY(files() == QStringList("mac-cli"));
    EXPECT_EQ(QFileInfo(cli.localTools()).permissions() & (QFile::ReadGroup | QFile::ReadOther), 0);
    EXPECT_EQ(await(VynCLI::run(cli, {.arguments = {"--version"}, .timeout = 20s})), "0.1.0\n");

    const auto requests = [&] { return service.server.requests("GET", release + "manifest.json").size(); };
    EXPECT_EQ(requests(), 1);
    EXPECT_EQ(failure(), "");
    EXPECT_EQ(requests(), 1);
}

TEST_F(ToolInstallTest, DoesNotReplaceThePersonsOwnTool) {
    Files::makeFolder(cli.home + "/bin/vyn");
    EXPECT_FALSE(cli.installed());
    Files::remove(cli.home + "/bin/vyn");
    Files::write(cli.home + "/bin/vyn", "#!/bin/sh\n");
    QFile::setPermissions(cli.home + "/bin/vyn", QFile::ReadOwner | QFile::ExeOwner);
    EXPECT_EQ(failure(), "");
    EXPECT_THAT(files(), ElementsAre("bin"));
}

TEST_F(ToolInstallTest, RefusesAnInvalidManifestOrArchive) {
    const auto real = read(release + "manifest.json");
    for (const auto* name : {"../vyn-cli.tgz", ".vyn-cli.tgz", "a/vyn-cli.tgz", "vyn-cli.tar.gz",
                             "vyn-cli.tgz ", "vyn-cli.tgz\\n"}) {
        offer(QByteArray(real).replace("vyn-cli.tgz", name));
        EXPECT_EQ(failure(), "manifest") << name;
    }
    for (const auto* manifest : {"", "{}", R"({"archive": "vyn-cli.tgz", "sha256": 1})"}) {
        offer(manifest);
        EXPECT_EQ(failure(), "manifest") << manifest;
    }
    service.server.fault("GET", release + "manifest.json",
                         {.kind = Fault::refused, .status = 203, .body = real});
    EXPECT_EQ(failure(), "manifest");
    offer(QByteArray(real).replace(real.indexOf("sha256"), 80,
                                   real.mid(real.indexOf("sha256"), 80).toUpper().replace("SHA", "sha")));
    EXPECT_EQ(failure(), "download");
    service.server.removeFault("GET", release + "manifest.json");
    service.server.fault("GET", release + "vyn-cli.tgz",
                         {.kind = Fault::refused, .status = 200, .body = "changed"});
    EXPECT_EQ(failure(), "download");
    EVENTUALLY(files().isEmpty());
}

TEST_F(ToolInstallTest, RefusesNodeWithoutAValidSignature) {
    NodeSite::current().signers = {QString(40, 'A')};
    EXPECT_EQ(failure(), "signature");
    NodeSite::current().signers = {service.node.signer()};
    // The signature belongs to another list.
    service.server.fault("GET", site, {.kind = Fault::refused, .status = 200, .body = "changed"});
    EXPECT_EQ(failure(), "signature");
    service.server.removeFault("GET", site);
    // The archive is no longer the one in the list.
    read("/dist/latest-v24.x/SHASUMS256.txt");
    offerNode("#!/bin/sh\necho changed\n");
    EXPECT_EQ(failure(), "node");
    EVENTUALLY(files().isEmpty());
}

TEST_F(ToolInstallTest, InstallsOnlyAToolThatRuns) {
    offerNode("#!/bin/sh\n");
    EXPECT_EQ(failure(), "check");
    EVENTUALLY(files().isEmpty());
}

TEST_F(ToolInstallTest, NeverReplacesAnExistingFolder) {
    Files::makeFolder(cli.localTools());
    EXPECT_EQ(failure(), "check");
    EVENTUALLY(files() == QStringList("mac-cli"));
    EXPECT_TRUE(QDir(cli.localTools()).isEmpty());
}

TEST_F(ToolInstallTest, LeavesNoFilesAfterACancellation) {
    // The test of the new tool is the last step before it is moved into place.
    offerNode("#!/bin/sh\ntouch \"$HOME/tried\"\nsleep 0.3\ntouch \"${0%/*}/late\"\necho 0.1.0\n");
    TaskScope scope;
    const auto install = scope.start(VynCLI::install(cli));
    EVENTUALLY(QFile::exists(folder.filePath("tried")));
    install.cancel();
    EVENTUALLY(!install);
    EVENTUALLY(files().isEmpty());
}

TEST_F(ToolInstallTest, TwoInstallationsAtOnceCreateOne) {
    TaskScope scope;
    const auto other = scope.start(VynCLI::install(cli));
    EXPECT_EQ(failure(), "");
    EVENTUALLY(!other);
    EXPECT_TRUE(cli.installed());
    EVENTUALLY(files() == QStringList("mac-cli"));
}
