#include "DesktopEntry.h"
#include "Awaiting.h"
#include "Files.h"

#include <QFile>
#include <QProcess>
#include <QTemporaryDir>

class DesktopEntryTest : public testing::Test {
protected:
    DesktopEntryTest() {
        Files::write(program, "#!/bin/sh\nfor word; do echo \"$word\"; done >\"$0.words.new\"\n"
                              "mv \"$0.words.new\" \"$0.words\"\n");
        QFile::setPermissions(program, QFile::ReadOwner | QFile::ExeOwner);
        qputenv("VYN_LAUNCHER", program.toUtf8());
    }
    ~DesktopEntryTest() override { qunsetenv("VYN_LAUNCHER"); }

    /// Runs a tool of the desktop for these folders, and returns its output.
    QString run(const QString& command, const QStringList& arguments) const {
        QProcess process;
        auto environment = QProcessEnvironment::systemEnvironment();
        for (const auto* variable : {"XDG_CURRENT_DESKTOP", "DESKTOP_SESSION", "BROWSER"})
            environment.remove(variable);
        environment.insert("XDG_DATA_HOME", data);
        environment.insert("XDG_CONFIG_HOME", configuration);
        environment.insert("DISPLAY", ":none");
        process.setProcessEnvironment(environment);
        process.start(command, arguments);
        process.waitForFinished();
        return process.readAllStandardOutput().trimmed();
    }

    const QTemporaryDir folder;
    const QString program = folder.filePath("a program's own name");
    const QString data = folder.filePath("data");
    const QString configuration = folder.filePath("configuration");
    const DesktopEntry entry{data, configuration};
};

TEST_F(DesktopEntryTest, PassesAddressesToTheProgramUnchanged) {
    entry.install();
    EXPECT_EQ(run("xdg-mime", {"query", "default", "x-scheme-handler/vynos-share"}), "vyn-os-local.desktop");
    // Apart from being the default, the program is in the list from which browsers choose.
    EXPECT_GT(run("gio", {"mime", "x-scheme-handler/vynos"}).count("vyn-os-local.desktop"), 1);
    const QByteArray address = "vynos://integration-callback?state=%41b%2Fc&x=$HOME%20;`id`'\"";
    run("xdg-open", {address});
    EVENTUALLY(Files::read(entry.launcher() + ".words") == address + '\n');
}

TEST_F(DesktopEntryTest, LetsFileManagersPassFilesToTheProgram) {
    entry.install();
    QProcess::execute(data + "/nautilus/scripts/Ask Vyn (local)",
                      {"/tmp/two words.txt", "-platformpluginpath", "http:photos"});
    EVENTUALLY(Files::read(entry.launcher() + ".words") ==
               "--ask\n/tmp/two words.txt\n./-platformpluginpath\n./http:photos\n");
}

TEST_F(DesktopEntryTest, StartsAProgramThatWasMoved) {
    entry.install();
    const auto moved = folder.filePath("moved");
    Files::move(program, moved);
    qputenv("VYN_LAUNCHER", moved.toUtf8());
    entry.install();
    EXPECT_EQ(QFile::symLinkTarget(entry.launcher()), moved);
}

TEST_F(DesktopEntryTest, StartsTheProgramAtLogin) {
    EXPECT_FALSE(entry.startsAtLogin());
    entry.setStartsAtLogin(true);
    EXPECT_TRUE(entry.startsAtLogin());
    const auto file = configuration + "/autostart/vyn-os-local.desktop";
    run("gio", {"launch", file});
    EVENTUALLY(Files::read(entry.launcher() + ".words") == "--hidden\n");

    // The desktop's settings turn autostart off like this.
    Files::write(file, *Files::read(file) + "Hidden=true\n");
    EXPECT_FALSE(entry.startsAtLogin());
    entry.setStartsAtLogin(true);
    EXPECT_TRUE(entry.startsAtLogin());
    entry.setStartsAtLogin(false);
    EXPECT_FALSE(entry.startsAtLogin());
    entry.setStartsAtLogin(false);
}

TEST_F(DesktopEntryTest, DoesNotOverrideTheEntryOfAnInstalledProgram) {
    const DesktopEntry installed(data, configuration, "vyn-os");
    const auto own = data + "/applications/vyn-os.desktop";
    // Earlier versions wrote this entry for every program.
    Files::makeFolder(data + "/applications");
    Files::write(own, "[Desktop Entry]\nExec=" + installed.launcher().toUtf8() + " %U\n");
    entry.install();
    EXPECT_FALSE(QFile::exists(own));
    EXPECT_NE(entry.launcher(), installed.launcher());
    installed.install();
    EXPECT_FALSE(QFile::exists(own));
    EXPECT_EQ(Files::read(configuration + "/mimeapps.list")->count("=vyn-os.desktop"), 2);
    entry.install();
    EXPECT_EQ(run("xdg-mime", {"query", "default", "x-scheme-handler/vynos"}), "vyn-os-local.desktop");

    // An entry that the person has written is kept.
    Files::write(own, "[Desktop Entry]\nExec=vyn-os %U\n");
    installed.install();
    EXPECT_TRUE(QFile::exists(own));
}

TEST_F(DesktopEntryTest, DisappearsWithTheProgram) {
    entry.install();
    const auto isOffered = [&] { return run("gio", {"mime", "x-scheme-handler/vynos"}).contains("local"); };
    EXPECT_TRUE(isOffered());
    Files::remove(program);
    EXPECT_FALSE(isOffered());
    const auto script = data + "/nautilus/scripts/Ask Vyn (local)";
    QProcess::execute(script, {});
    EXPECT_FALSE(QFile::exists(script));
}
