#include "Automations.h"

#include "Areas.h"
#include "Service.h"

#include <QTimeZone>

namespace service {

namespace {

struct ScheduleChange {
    QString schedule;
};
BOOST_DESCRIBE_STRUCT(ScheduleChange, (), (schedule))

/// Returns the next run after `now`. Throws a `Refusal` if the schedule is invalid.
QDateTime runAfter(const QDateTime& now, const QString& schedule, const QString& zone) {
    const auto parts = schedule.split(':');
    if (parts.size() == 2 && parts[0] == "every" && parts[1].toInt() > 0)
        return now.addSecs(60 * parts[1].toInt());
    static const QStringList days{"mon", "tue", "wed", "thu", "fri", "sat", "sun"};
    const bool isWeekly = parts.size() == 4 && parts[0] == "weekly" && days.contains(parts[1]);
    const QTime time =
        parts.size() < 3 ? QTime() : QTime(parts[parts.size() - 2].toInt(), parts.back().toInt());
    if (!time.isValid() || (!isWeekly && (parts.size() != 3 || parts[0] != "daily")))
        throw Refusal{400, "This schedule can’t be read."};
    const QTimeZone place(zone.toUtf8());
    auto run = QDateTime(now.toTimeZone(place).date(), time, place);
    while (run <= now || (isWeekly && run.date().dayOfWeek() != days.indexOf(parts[1]) + 1))
        run = run.addDays(1);
    return run.toUTC();
}

void plan(const World& world, Automation& automation) {
    automation.next = World::stamp(runAfter(world.now(), automation.schedule, automation.zone));
}

QJsonObject shownTask(Service& service, const Automation& automation) {
    const auto& owner = *service.world.accounts.find(automation.agent)->owner;
    QJsonObject shown{{"id", automation.id},
                      {"user_id", owner},
                      {"conversation_id", service.chats.direct(owner, automation.agent).id},
                      {"trigger_type", "time"},
                      {"title", automation.title},
                      {"is_enabled", automation.enabled},
                      {"next_run_at", automation.next},
                      {"execution_target", "cloud"},
                      {"schedule", automation.schedule},
                      {"default_timezone", automation.zone}};
    if (automation.lastStatus)
        shown["last_run_status"] = *automation.lastStatus;
    return shown;
}

const Automation& automationOf(const Service& service, const Call& call) {
    const auto* automation = service.world.automations.find(call.segment("automation"));
    if (!automation || service.world.accounts.find(automation->agent)->owner != call.caller.id)
        throw Refusal{404, "There is no such task."};
    return *automation;
}

QJsonValue automationsIn(Service& service, const Call& call) {
    const bool withPaused = call.parameter("include_disabled") == "true";
    QJsonArray shown;
    for (const auto& [id, automation] : service.world.automations)
        if (service.world.accounts.find(automation.agent)->owner == call.caller.id &&
            (automation.enabled || withPaused))
            if (const auto task = shownTask(service, automation);
                task["conversation_id"] == call.parameter("conversation_id"))
                shown.append(task);
    return QJsonObject{{"automations", shown}};
}

QJsonValue setAutomationEnabled(Service& service, const Call& call, bool enabled) {
    auto& automation = service.world.automations.edit(automationOf(service, call).id);
    automation.enabled = enabled;
    plan(service.world, automation);
    return shownTask(service, automation);
}

QJsonValue changeSchedule(Service& service, const Call& call) {
    auto changed = automationOf(service, call);
    changed.schedule = call.body<ScheduleChange>().schedule;
    plan(service.world, changed);
    return shownTask(service, service.world.automations.add(changed));
}

} // namespace

const Automation& schedule(Service& service, Automation automation) {
    plan(service.world, automation);
    return service.world.automations.add(std::move(automation));
}

void runDueAutomations(Service& service) {
    const auto now = service.world.stamp();
    std::vector<QString> due;
    for (const auto& [id, automation] : service.world.automations)
        if (automation.enabled && automation.next <= now)
            due.push_back(id);
    for (const auto& id : due) {
        auto& automation = service.world.automations.edit(id);
        automation.lastStatus = "success";
        plan(service.world, automation);
        const auto& owner = *service.world.accounts.find(automation.agent)->owner;
        service.agents.say(automation.agent, service.chats.direct(owner, automation.agent).id,
                           automation.title + ": done.");
    }
}

void serveAutomations(Service& service) {
    auto& api = service.api;
    const QByteArray automation = "/automations/{automation}";
    api.route("GET", "/automations", [&](const Call& call) { return automationsIn(service, call); });
    api.route("GET", automation,
              [&](const Call& call) { return shownTask(service, automationOf(service, call)); });
    api.route("PATCH", automation, [&](const Call& call) { return changeSchedule(service, call); });
    api.route("POST", automation + "/enable",
              [&](const Call& call) { return setAutomationEnabled(service, call, true); });
    api.route("POST", automation + "/disable",
              [&](const Call& call) { return setAutomationEnabled(service, call, false); });
}

} // namespace service
