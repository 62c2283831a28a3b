#include "ScheduledTask.h"

#include "DateText.h"
#include "Dates.h"
#include "Files.h"
#include "IdText.h"
#include "VynConnection.h"
#include "Worker.h"

#include <QCoreApplication>
#include <QRegularExpression>
#include <algorithm>

namespace {

struct Routines {
    std::vector<LocalTask> schedules;
};
BOOST_DESCRIBE_STRUCT(Routines, (), (schedules))

std::optional<QDateTime> nextOf(bool isEnabled, const std::optional<QString>& next) {
    return isEnabled && next ? dateFromIso(*next) : std::nullopt;
}

QString words(const char* text) {
    return QCoreApplication::translate("VynSchedules", text);
}

} // namespace

QString ScheduledTask::status() const {
    if (!enabled && canPause)
        return words(QT_TR_NOOP("Paused"));
    if (next)
        return words(QT_TR_NOOP("Next %1")).arg(dateText(*next, "yMMMdjmm"));
    if (lastStatus == u"failed" || lastStatus == u"error")
        return words(QT_TR_NOOP("Failed"));
    if (lastStatus == u"success")
        return words(QT_TR_NOOP("Completed"));
    if (lastStatus == u"cancelled")
        return words(QT_TR_NOOP("Cancelled"));
    return enabled ? words(QT_TR_NOOP("Scheduled")) : words(QT_TR_NOOP("Inactive"));
}

std::vector<ScheduledTask> ScheduledTask::upcoming(std::vector<ScheduledTask> tasks) {
    std::ranges::stable_sort(tasks, [](const ScheduledTask& one, const ScheduledTask& other) {
        if (one.enabled != other.enabled)
            return one.enabled;
        return one.next && (!other.next || *one.next < *other.next);
    });
    return tasks;
}

std::optional<ScheduledTask> CloudTask::task(const QString& owner, const QString& chat) const {
    if (userId != owner || conversationId != chat || !isID(id) || triggerType != u"time" ||
        schedule == u"manual")
        return std::nullopt;
    const bool isRegular = schedule && (schedule->startsWith("daily:") || schedule->startsWith("weekly:") ||
                                        schedule->startsWith("every:"));
    const bool isCompanion = triggerConfig && triggerConfig->companionSchedule;
    const bool canPause = isRegular && !isCompanion && executionTarget != u"external";
    return ScheduledTask{.id = id,
                         .title = displayTitle.value_or(QString()).isEmpty() ? title : *displayTitle,
                         .enabled = isEnabled,
                         .next = nextOf(isEnabled, nextRunAt),
                         .lastStatus = lastRunStatus,
                         .canPause = canPause,
                         .clock = canPause ? ScheduleTime::parse(schedule, defaultTimezone) : std::nullopt};
}

std::optional<ScheduledTask> LocalTask::task(const VynConnection& connection, const QString& account) const {
    static const QRegularExpression plainId("\\A[A-Za-z0-9_][A-Za-z0-9_-]*\\z");
    if (kind != u"schedule" || internal == true || agent != connection.name ||
        (profile && profile != account) || !plainId.match(id).hasMatch())
        return std::nullopt;
    return ScheduledTask{.id = id,
                         .title = name,
                         .enabled = enabled,
                         .next = nextOf(enabled, nextRunAt),
                         .lastStatus = lastRunStatus,
                         .canPause = everyMs && *everyMs > 0};
}

Task<std::vector<ScheduledTask>> LocalTask::saved(VynCLI cli, VynConnection connection, QString profile) {
    // Validate before and after reading, because the workspace may get another profile in the meantime.
    cli.validate(connection, profile);
    const auto routines =
        co_await inBackground([file = cli.home + "/agents/" + connection.name + "/schedules.json"] {
            const auto text = Files::read(file);
            return text ? std::optional(decodeJson<Routines>(*text)) : std::nullopt;
        });
    if (!routines)
        co_return {};
    cli.validate(connection, profile);
    std::vector<ScheduledTask> tasks;
    for (const auto& routine : routines->schedules)
        if (auto task = routine.task(connection, profile))
            tasks.push_back(std::move(*task));
    co_return ScheduledTask::upcoming(std::move(tasks));
}
