#include "SoftwareUpdates.h"

#include "Awaiting.h"
#include "CapturedLog.h"
#include "Clock.h"
#include "KeyValueStore.h"
#include "ProgramUpdates.h"
#include "TestNotifications.h"
#include "Version.h"
#include "ViewTest.h"

#include <QDBusMessage>
#include <QDBusObjectPath>
#include <QDBusVirtualObject>
#include <QScopeGuard>

using namespace Qt::StringLiterals;

namespace {

const auto kit = u"org.freedesktop.PackageKit"_s;
const auto newer = u"vyn-os;99.0+7;amd64;vyn"_s;
const auto ours = u"vyn-os;%1+%2;amd64;installed"_s.arg(programVersion(), buildNumber());

/// Replaces PackageKit on the system bus.
class TestPackages : public QDBusVirtualObject {
public:
    struct Answer {
        QStringList packages = {};
        /// An error code of PackageKit, or 0 for success.
        uint error = 0;
    };

    TestPackages() {
        bus.registerVirtualObject("/org/freedesktop/PackageKit", this, QDBusConnection::SubPath);
        bus.registerService(kit);
    }
    ~TestPackages() override {
        bus.unregisterService(kit);
        bus.unregisterObject("/org/freedesktop/PackageKit", QDBusConnection::UnregisterTree);
    }

    bool handleMessage(const QDBusMessage& message, const QDBusConnection& connection) override {
        const auto method = message.member();
        if (method == u"CreateTransaction") {
            const QDBusObjectPath path(u"/org/freedesktop/PackageKit/%1"_s.arg(++transactions));
            return connection.send(message.createReply(QVariant::fromValue(path)));
        }
        if (method == u"GetTimeSinceAction")
            return connection.send(message.createReply(90'000U));
        connection.send(message.createReply());
        if (method == u"SetHints")
            return true;
        calls += method;
        const auto& answer = answers[method];
        const auto tell = [&](const QString& name, const QVariantList& arguments) {
            auto signal = QDBusMessage::createSignal(message.path(), kit + ".Transaction", name);
            signal.setArguments(arguments);
            connection.send(signal);
        };
        for (const auto& package : answer.packages)
            tell("Package", {0U, package, ""});
        if (answer.error != 0)
            tell("ErrorCode", {answer.error, "E: apt"});
        tell("Finished", {answer.error == 0 ? 1U : 2U, 5U});
        return true;
    }
    QString introspect(const QString&) const override { return {}; }

    std::map<QString, Answer> answers;
    QStringList calls;

private:
    QDBusConnection bus = QDBusConnection::systemBus();
    int transactions = 0;
};

struct SoftwareUpdatesTest : ViewTest {
    SoftwareUpdatesTest() {
        packages.answers["GetUpdates"] = {.packages = {newer}};
        packages.answers["Resolve"] = {.packages = {ours}};
    }
    ~SoftwareUpdatesTest() override {
        show("Item {}");
        for (const auto& key : {"automaticUpdates", "announcedUpdate"})
            KeyValueStore::standard().remove(key);
    }

    void check(SoftwareUpdates::Step end) {
        updates.check();
        EXPECT_FALSE(updates.canCheck);
        EVENTUALLY(updates.canCheck);
        EXPECT_EQ(updates.step.value(), end);
    }

    ManualClock clock;
    TestPackages packages;
    CapturedLog log{"Updates"};
    SoftwareUpdates updates;
};

} // namespace

TEST_F(SoftwareUpdatesTest, InstallsANewerVersion) {
    show(uR"(
        Item {
            id: page
            required property SoftwareUpdates program
            width: 500; height: 400
            SoftwareUpdateSheet { updates: page.program; visible: true }
        })"_s,
         {{"program", QVariant::fromValue(&updates)}});
    check(SoftwareUpdates::Downloaded);
    EVENTUALLY(named("Version 99.0+7 is ready to install."));
    press(Qt::Key_Return);
    EVENTUALLY(named("Version 99.0+7 is installed. Restart Vyn OS to use it."));
    EXPECT_TRUE(named("Restart"));
    EXPECT_EQ(packages.calls,
              QStringList({"RefreshCache", "GetUpdates", "UpdatePackages", "UpdatePackages"}));
    EXPECT_EQ(log.lines(), QStringList({u"Starting updater for build %1"_s.arg(buildNumber()),
                                        "Checking for updates. Mode 0", "Update available. Build 99.0+7",
                                        "Downloaded build 99.0+7", "Update check completed",
                                        "Installing build 99.0+7", "Update check completed"}));
}

TEST_F(SoftwareUpdatesTest, ReportsTheResultOfPackageKit) {
    struct Case {
        const char* name;
        std::map<QString, TestPackages::Answer> answers;
        SoftwareUpdates::Step step;
        bool fails = false;
    };
    const Case cases[] = {
        {"nothing newer", {{"GetUpdates", {}}}, SoftwareUpdates::UpToDate},
        {"installed by the system", {{"GetUpdates", {}}, {"Resolve", {{newer}}}}, SoftwareUpdates::Installed},
        {"a broken repository of another program", {{"RefreshCache", {{}, 64}}}, SoftwareUpdates::Downloaded},
        {"no network", {{"RefreshCache", {{}, 2}}, {"GetUpdates", {}}}, SoftwareUpdates::Idle, true},
        {"the connection is lost during the download",
         {{"UpdatePackages", {{}, 2}}},
         SoftwareUpdates::Idle,
         true},
        {"a refusal", {{"UpdatePackages", {{}, 48}}}, SoftwareUpdates::Idle, true},
        {"the package was removed", {{"GetUpdates", {}}, {"Resolve", {}}}, SoftwareUpdates::UpToDate},
    };
    const auto usual = packages.answers;
    for (const auto& [name, answers, step, fails] : cases) {
        SCOPED_TRACE(name);
        packages.answers = answers;
        packages.answers.insert(usual.begin(), usual.end());
        check(step);
        EXPECT_EQ(!updates.error.value().isEmpty(), fails);
    }
}

TEST_F(SoftwareUpdatesTest, CanBeRetriedAfterARefusedPassword) {
    check(SoftwareUpdates::Downloaded);
    packages.answers["UpdatePackages"] = {.error = 48};
    updates.install();
    EVENTUALLY(updates.step == SoftwareUpdates::Downloaded);
    EXPECT_EQ(updates.error.value(), "This needs an administrator’s permission.");
    EXPECT_TRUE(log.lines().contains("Update cancelled"));
}

TEST_F(SoftwareUpdatesTest, ChecksAutomaticallyUnlessSwitchedOff) {
    TestNotifications notifications;
    clock.advance(1min);
    EVENTUALLY(updates.step == SoftwareUpdates::Downloaded);
    EVENTUALLY(notifications.shown.size() == 1);
    clock.advance(24h);
    EVENTUALLY(packages.calls.count("GetUpdates") == 2 && updates.step == SoftwareUpdates::Downloaded);
    EXPECT_EQ(notifications.shown.size(), 1) << "Each version is announced only once.";

    updates.automatic = false;
    clock.advance(72h);
    EXPECT_EQ(updates.step.value(), SoftwareUpdates::Downloaded);
    EXPECT_EQ(packages.calls.count("GetUpdates"), 2);
    EXPECT_FALSE(SoftwareUpdates().automatic);
}

TEST_F(SoftwareUpdatesTest, TheSettingsInstallADownloadedUpdate) {
    ProgramUpdates::shared().updates = &updates;
    const auto unset = qScopeGuard([this] {
        show("Item {}");
        ProgramUpdates::shared().updates = nullptr;
    });
    TestNotifications notifications;
    show("Item { width: 700; height: 800; GeneralSettings {} }");
    EXPECT_TRUE(named("Check Now"));
    clock.advance(1min);
    EVENTUALLY(named("Version 99.0+7 is ready to install."));
    // A failed check doesn't discard the downloaded update.
    packages.answers["RefreshCache"] = {.error = 2};
    packages.answers["GetUpdates"] = {};
    clock.advance(24h);
    EVENTUALLY(packages.calls.count("GetUpdates") == 2 && updates.canCheck);
    save("update-ready");
    click(named("Install…"));
    EVENTUALLY(named("Install"));
    click(named("Install"));
    EVENTUALLY(named("Restart"));
    EXPECT_EQ(packages.calls.count("GetUpdates"), 2);
    EXPECT_EQ(packages.calls.count("UpdatePackages"), 2);
    click(named("Close"));
    EVENTUALLY(named("Restart…"));
}

TEST_F(SoftwareUpdatesTest, NotifiesAboutAVersionInstalledByTheSystem) {
    TestNotifications notifications;
    packages.answers["GetUpdates"] = {};
    packages.answers["Resolve"] = {.packages = {newer}};
    clock.advance(1min);
    EVENTUALLY(notifications.shown.size() == 1);
    EXPECT_EQ(notifications.shown.begin()->second.body, "Restart Vyn OS to use version 99.0+7.");
}

TEST(SoftwareUpdates, FailsWithoutPackageKit) {
    SoftwareUpdates updates;
    updates.check();
    EVENTUALLY(updates.canCheck);
    EXPECT_NE(updates.error.value(), "");
}
