#include "VynSchedules.h"
#include "Automations.h"
#include "ManagedVyn.h"
#include "SignedInUser.h"

#include <QTemporaryDir>
#include <gmock/gmock.h>

using service::Fault;
using testing::ElementsAre;

namespace {

const QByteArray taskRoute = "/api/v1/automations/{automation}";

class VynSchedulesTest : public SignedInUser, public testing::Test {
protected:
    VynSchedulesTest() {
        service.agent("Atlas", "nora");
        add("Fares", "weekly:mon:18:00", false);
        add("Mail", "daily:07:30");
        add("Ping", "every:30");
    }

    void add(const QString& title, const QString& schedule, bool enabled = true) {
        service::schedule(service, {.id = service::newId(),
                                    .agent = service.agent("Atlas", "nora").id,
                                    .title = title,
                                    .schedule = schedule,
                                    .zone = "America/New_York",
                                    .enabled = enabled});
    }
    void open() {
        const auto vyn = await(ManagedVyn::load(session())).at(0).identity().value();
        tasks = makeSharedDeletedLater<VynSchedules>(session(), vyn, VynCLI{.home = home.path()});
        load();
    }
    void load() {
        tasks->load();
        EVENTUALLY(!tasks->loading);
    }
    void settle() { EVENTUALLY(tasks->canChange || !tasks->error.value().isEmpty()); }
    const ScheduledTask& find(const QString& title) const {
        return *std::ranges::find(tasks->cloud.value(), title, &ScheduledTask::title);
    }

    QTemporaryDir home;
    std::shared_ptr<VynSchedules> tasks;
};

} // namespace

TEST(ScheduleTimeTest, KeepsTheHourOfItsOwnZone) {
    const struct {
        QString schedule, zone, written;
    } cases[]{{"daily:9:5", "Asia/Tokyo", "daily:09:05"},
              {"weekly:MON:18:30", "Europe/Lisbon", "weekly:mon:18:30"},
              {"daily:24:00", "Europe/Lisbon", ""},
              {"daily:7:60", "Europe/Lisbon", ""},
              {"daily: 7:30", "Europe/Lisbon", ""},
              {"daily::30", "Europe/Lisbon", ""},
              {"weekly:7:30", "Europe/Lisbon", ""},
              {"Daily:7:30", "Europe/Lisbon", ""},
              {"every:30", "Europe/Lisbon", ""},
              {"daily:7:30", "Moon/Crater", ""},
              {"daily:7:30", "", ""}};
    for (const auto& [schedule, zone, written] : cases) {
        const auto clock = ScheduleTime::parse(schedule, zone);
        EXPECT_EQ(clock ? clock->value(clock->time) : QString(), written) << schedule.toStdString();
    }
}

TEST(CloudTaskTest, ShowsOnlyTimedTasksInTheChatOfOwnerAndAgent) {
    const QString id = service::newId();
    const CloudTask task{.id = id,
                         .userId = "nora",
                         .conversationId = "chat",
                         .triggerType = "time",
                         .title = "Mail",
                         .isEnabled = true,
                         .schedule = "daily:07:30",
                         .defaultTimezone = "Europe/Lisbon"};
    EXPECT_TRUE(task.task("nora", "chat")->clock);
    const std::pair<const char*, std::function<void(CloudTask&)>> hidden[]{
        {"somebody else's", [](CloudTask& task) { task.userId = "hana"; }},
        {"of another chat", [](CloudTask& task) { task.conversationId = "other"; }},
        {"without an id", [](CloudTask& task) { task.id = "../me"; }},
        {"by hand", [](CloudTask& task) { task.schedule = "manual"; }},
        {"by an event", [](CloudTask& task) { task.triggerType = "mail"; }}};
    for (const auto& [what, change] : hidden) {
        auto other = task;
        change(other);
        EXPECT_FALSE(other.task("nora", "chat")) << what;
    }
    auto external = task;
    external.executionTarget = "external";
    EXPECT_FALSE(external.task("nora", "chat")->canPause);
    const auto companion = decodeJson<CloudTask>(
        R"({"id":")" + id.toUtf8() +
            R"(","user_id":"nora","conversation_id":"chat","trigger_type":"time","title":"Mail",
                "is_enabled":true,"schedule":"daily:07:30","trigger_config":{"companion_schedule":{}}})",
        Keys::snakeCase);
    EXPECT_FALSE(companion.task("nora", "chat")->canPause);
}

TEST_F(VynSchedulesTest, ResumesAndReschedulesTasks) {
    open();
    std::vector<QString> titles;
    for (const auto& task : tasks->cloud.value())
        titles.push_back(task.title);
    EXPECT_THAT(titles, ElementsAre("Ping", "Mail", "Fares"));
    EXPECT_FALSE(find("Ping").clock);

    tasks->toggle(find("Fares").id, false);
    settle();
    EXPECT_TRUE(find("Fares").enabled);
    tasks->reschedule(find("Mail").id, QDateTime(QDate(2001, 1, 1), QTime(8, 15), Qt::UTC));
    settle();
    EXPECT_EQ(service.world.automations.find(find("Mail").id)->schedule, "daily:08:15");
    tasks->reschedule(find("Mail").id, find("Mail").clock->time);
    EXPECT_TRUE(tasks->canChange) << "setting the same time changes nothing";
}

TEST_F(VynSchedulesTest, RequiresAReloadAfterAnUnconfirmedChange) {
    open();
    service.server.fault("POST", taskRoute + "/disable", {.kind = Fault::truncated, .times = 1});
    tasks->toggle(find("Mail").id, false);
    EVENTUALLY(!tasks->error.value().isEmpty());
    EXPECT_EQ(tasks->error, "Couldn’t confirm the change. Check again.");
    EXPECT_FALSE(tasks->canChange);
    load();
    EXPECT_FALSE(find("Mail").enabled);
    // Another device has changed the task in the meantime.
    service.world.automations.edit(find("Ping").id).title = "Pong";
    tasks->toggle(find("Ping").id, false);
    EVENTUALLY(!tasks->error.value().isEmpty());
    EXPECT_TRUE(service.world.automations.find(find("Ping").id)->enabled);
}

TEST_F(VynSchedulesTest, CanPauseATaskThatHasJustRun) {
    const auto ping = std::ranges::find_if(service.world.automations,
                                           [](const auto& entry) { return entry.second.title == u"Ping"; });
    auto& task = service.world.automations.edit(QString(ping->first));
    task.next = service.world.stamp(-1s);
    open();
    service::runDueAutomations(service);
    tasks->toggle(find("Ping").id, false);
    settle();
    EXPECT_EQ(tasks->error, "");
    EXPECT_FALSE(task.enabled);
}

TEST_F(VynSchedulesTest, ShowsNoLocalTasksOfAnotherComputer) {
    service.world.accounts.edit(service.agent("Atlas", "nora").id).computer =
        service::Computer{.client = "c", .machine = service::newId(), .host = "studio", .workspace = "atlas"};
    open();
    EXPECT_TRUE(tasks->elsewhere);
    EXPECT_EQ(tasks->error, "");
    EXPECT_EQ(tasks->cloud.value().size(), 3u);
}
