#pragma once

#include "Json.h"
#include "ScheduleTime.h"
#include "VynCLI.h"

struct VynConnection;

/// A task that an agent runs at set times, in the cloud or on the person's computer.
struct ScheduledTask {
    QString id;
    QString title;
    /// False if the task is paused.
    bool enabled;
    std::optional<QDateTime> next;
    std::optional<QString> lastStatus;
    bool canPause;
    /// Only present if the time can be changed.
    std::optional<ScheduleTime> clock;

    bool operator==(const ScheduledTask&) const = default;

    /// The status as a text, such as "Paused".
    QString status() const;
    /// Sorts the enabled tasks before the others, and then by their next run.
    static std::vector<ScheduledTask> upcoming(std::vector<ScheduledTask> tasks);
};

/// A scheduled task in the cloud, as the service describes it.
struct CloudTask {
    struct Configuration {
        /// Only its presence matters, not its value.
        std::optional<QJsonValue> companionSchedule;
        BOOST_DESCRIBE_CLASS(Configuration, (), (companionSchedule), (), ())
    };

    QString id;
    QString userId;
    std::optional<QString> conversationId;
    QString triggerType;
    QString title;
    std::optional<QString> displayTitle;
    bool isEnabled;
    std::optional<QString> nextRunAt;
    std::optional<QString> lastRunStatus;
    std::optional<Configuration> triggerConfig;
    std::optional<QString> executionTarget;
    std::optional<QString> schedule;
    std::optional<QString> defaultTimezone;

    /// Returns nothing if the task belongs to another person or chat, or if it doesn't run at set times.
    std::optional<ScheduledTask> task(const QString& owner, const QString& chat) const;
};
BOOST_DESCRIBE_STRUCT(CloudTask, (),
                      (id, userId, conversationId, triggerType, title, displayTitle, isEnabled, nextRunAt,
                       lastRunStatus, triggerConfig, executionTarget, schedule, defaultTimezone))

/// A scheduled task on this computer, as the agent tool stores it.
struct LocalTask {
    QString id;
    std::optional<QString> agent;
    std::optional<QString> profile;
    QString kind;
    std::optional<bool> internal;
    QString name;
    bool enabled;
    std::optional<qint64> everyMs;
    std::optional<QString> nextRunAt;
    std::optional<QString> lastRunStatus;

    /// Returns nothing if the task belongs to another agent or profile, or to the agent tool itself.
    std::optional<ScheduledTask> task(const VynConnection& connection, const QString& profile) const;

    /// Loads the tasks in an agent's workspace on this computer, sorted as in `upcoming`. Throws if the
    /// workspace doesn't belong to the profile.
    static Task<std::vector<ScheduledTask>> saved(VynCLI cli, VynConnection connection, QString profile);
};
BOOST_DESCRIBE_STRUCT(LocalTask, (),
                      (id, agent, profile, kind, internal, name, enabled, everyMs, nextRunAt, lastRunStatus))
