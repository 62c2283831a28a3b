#include "ScheduledNotifications.h"
#include "Awaiting.h"
#include "Clock.h"
#include "Files.h"
#include "KeyValueStore.h"
#include "TestNotifications.h"

#include <QFile>
#include <QTemporaryDir>

namespace {

/// Replaces systemctl, and records its arguments.
class System {
public:
    System() {
        Files::write(folder.filePath("systemctl"), "#!/bin/sh\necho \"$@\" >>\"$0.log\"\n");
        QFile::setPermissions(folder.filePath("systemctl"), QFile::ReadOwner | QFile::ExeOwner);
        qputenv("PATH", folder.path().toUtf8() + ':' + path);
    }
    ~System() { qputenv("PATH", path); }

    /// Returns the calls since the last time.
    QByteArray takeRequests() const {
        const auto requests = Files::read(folder.filePath("systemctl.log"));
        Files::remove(folder.filePath("systemctl.log"));
        return requests.value_or(QByteArray());
    }
    std::optional<QByteArray> unit(const QString& name) const {
        return Files::read(folder.filePath("systemd/user/" + name));
    }

    const QTemporaryDir folder;

private:
    const QByteArray path = qgetenv("PATH");
};

QStringList titles(const TestNotifications& desktop) {
    QStringList titles;
    for (const auto& [number, notification] : desktop.shown)
        titles += notification.title;
    return titles;
}

} // namespace

class ScheduledNotificationsTest : public testing::Test {
protected:
    ~ScheduledNotificationsTest() override { KeyValueStore::standard().remove("scheduled-notifications"); }

    QDateTime in(std::chrono::milliseconds span) const { return clock.dateTime().addMSecs(span.count()); }

    const System system;
    ManualClock clock;
    TestNotifications desktop;
    DesktopNotifications notifications;
    WakeTimer wakeTimer{system.folder.path(), "/home/kim/100% \"new\"/run"};
};

TEST_F(ScheduledNotificationsTest, AreShownOnTimeAndAfterARestart) {
    {
        ScheduledNotifications scheduled(notifications, wakeTimer);
        scheduled.add({.id = "late", .title = "late"}, in(72h));
        scheduled.add({.id = "b", .title = "moved"}, in(10s));
        scheduled.add({.id = "a", .title = "first"}, in(20s));
        scheduled.add({.id = "b", .title = "second"}, in(30s));
        scheduled.add({.id = "c", .title = "withdrawn"}, in(25s));
        scheduled.withdraw({"c"});
        clock.advance(25s);
        EVENTUALLY(titles(desktop) == QStringList("first"));
        // The person sets the clock.
        clock.setDateTime(in(5s));
        EVENTUALLY(titles(desktop) == QStringList({"first", "second"}));
    }
    clock.advance(73h);
    EXPECT_EQ(desktop.shown.size(), 2);
    ScheduledNotifications scheduled(notifications, wakeTimer);
    EVENTUALLY(titles(desktop) == QStringList({"first", "second", "late"}));
    scheduled.withdrawAll();
    EVENTUALLY(desktop.shown.empty());
}

TEST_F(ScheduledNotificationsTest, StartTheProgramForTheNextOne) {
    ScheduledNotifications scheduled(notifications, wakeTimer);
    scheduled.add({.id = "a"}, QDateTime(QDate(2027, 1, 5), QTime(8, 30), Qt::OffsetFromUTC, 3600));
    wakeTimer.finish();
    EXPECT_EQ(system.takeRequests(), "--user daemon-reload\n--user enable vyn-os-local-wake.timer\n"
                                     "--user restart vyn-os-local-wake.timer\n");
    EXPECT_TRUE(system.unit("vyn-os-local-wake.timer")->contains("OnCalendar=2027-01-05 07:30:00 UTC\n"));
    EXPECT_TRUE(system.unit("vyn-os-local-wake.service")
                    ->contains("ExecStart=\"/home/kim/100%% \\\"new\\\"/run\" --hidden\n"));

    scheduled.add({.id = "b"}, QDateTime(QDate(2027, 1, 6), QTime(0, 0), Qt::UTC));
    wakeTimer.finish();
    EXPECT_EQ(system.takeRequests(), "");
    scheduled.withdraw({"a"});
    wakeTimer.finish();
    EXPECT_TRUE(system.unit("vyn-os-local-wake.timer")->contains("OnCalendar=2027-01-06 00:00:00 UTC\n"));

    scheduled.withdrawAll();
    wakeTimer.finish();
    EXPECT_TRUE(system.takeRequests().contains("--user disable --now vyn-os-local-wake.timer\n"));
    EXPECT_EQ(system.unit("vyn-os-local-wake.timer"), std::nullopt);
    EXPECT_EQ(system.unit("vyn-os-local-wake.service"), std::nullopt);
}
