#include "Desktop.h"

#include "Awaiting.h"
#include "DesktopFailure.h"
#include "Files.h"
#include "TestPrograms.h"

#include <QDBusConnection>
#include <QDesktopServices>
#include <QTemporaryDir>

namespace {

const auto schemes = {"https", "http", "mailto", "file", "ssh", "javascript", "vynos"};

/// Replaces the person's programs, and remembers the address that they should open.
class Programs : public QObject {
    Q_OBJECT
public:
    Programs() {
        for (const auto* scheme : schemes)
            QDesktopServices::setUrlHandler(scheme, this, "open");
    }
    ~Programs() override {
        for (const auto* scheme : schemes)
            QDesktopServices::unsetUrlHandler(scheme);
    }
    Q_INVOKABLE void open(const QUrl& address) { opened = address; }

    QUrl opened;
};

/// A file manager that remembers which files it should show.
class FileManager : public QObject {
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.FileManager1")
public:
    FileManager() {
        bus.registerObject("/org/freedesktop/FileManager1", this, QDBusConnection::ExportAllSlots);
        bus.registerService("org.freedesktop.FileManager1");
    }
    ~FileManager() override { QDBusConnection::disconnectFromBus("files"); }

    QStringList shown;

public Q_SLOTS:
    void ShowItems(const QStringList& addresses, const QString&) { shown = addresses; }

private:
    QDBusConnection bus = QDBusConnection::connectToBus(QDBusConnection::SessionBus, "files");
};

} // namespace

TEST(Desktop, OpensOnlyWebAndMailAddresses) {
    const std::pair<const char*, bool> cases[] = {
        {"https://example.com/a?b=c d", true},
        {"http://127.0.0.1:8080/callback", true},
        {"HTTP://example.com", true},
        {"mailto:kim@example.com", true},
        {"file:///home/kim/report.pdf", false},
        {"https:///path", false},
        {"example.com", false},
        {"", false},
        {"ssh://-oProxyCommand=touch/x", false},
        {"javascript:alert(1)", false},
        {"vynos://auth?session=1", false},
    };
    for (const auto& [address, opens] : cases) {
        Programs programs;
        EXPECT_EQ(openAddress(QUrl(address)), opens) << address;
        EXPECT_EQ(programs.opened, opens ? QUrl(address) : QUrl()) << address;
    }
}

TEST(Desktop, ShowsFilesThatCouldDoHarmInTheirFolder) {
    const QTemporaryDir folder;
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"notes.txt", "text", true},
        {"report 1#.pdf", "%PDF-1.4", true},
        {"page.html", "<html><script></script></html>", false},
        {"picture.eps", "%!PS-Adobe-3.0 EPSF-3.0", false},
        {"list.m3u", "#EXTM3U\nhttp://127.0.0.1/", false},
        {"picture.svg", "<svg xmlns='http://www.w3.org/2000/svg'/>", false},
        {"tool.sh", "#!/bin/sh", false},
        {"tool", "#!/bin/sh", false},
        {"tool.desktop", "[Desktop Entry]\nExec=true", false},
        {"unknown.xyz123", "\1\2\3", false},
    };
    for (const auto& [name, content, opens] : cases) {
        FileManager manager;
        TestPrograms::forget();
        const auto path = folder.filePath(name);
        Files::write(path, content);
        await(openFile(path));
        if (opens)
            EVENTUALLY(TestPrograms::opened() == QStringList(path)) << name;
        EXPECT_EQ(manager.shown,
                  opens ? QStringList() : QStringList(QUrl::fromLocalFile(path).toString(QUrl::FullyEncoded)))
            << name;
    }
}

TEST(Desktop, FailsIfAFileOrItsProgramIsMissing) {
    const QTemporaryDir folder;
    EXPECT_THROW(await(openFile(folder.filePath("a.txt"))), FileFailure);
    const auto sound = folder.filePath("sound.ogg");
    Files::write(sound, "OggS");
    EXPECT_THROW(await(openFile(sound)), DesktopFailure);
    // If no file manager can select files, the folder is opened instead.
    TestPrograms::forget();
    await(showInFolder({sound}));
    EVENTUALLY(TestPrograms::opened() == QStringList(folder.path()));
}

#include "DesktopTest.moc"
