#pragma once

#include "Json.h"
#include "ScheduleTime.h"
#include "VynCLI.h"

struct VynConnection;

/// Something that an agent does at set times, in the cloud or on the person's computer.
struct ScheduledTask {
    QString id;
    QString title;
    /// Else it is paused.
    bool enabled;
    std::optional<QDateTime> next;
    std::optional<QString> lastStatus;
    bool canPause;
    /// Only of those whose time can be changed.
    std::optional<ScheduleTime> clock;

    bool operator==(const ScheduledTask&) const = default;

    /// How it is now, in words.
    QString status() const;
    /// Those that run come first, the next one before the others.
    static std::vector<ScheduledTask> upcoming(std::vector<ScheduledTask> tasks);
};

/// One that the service runs, as it tells of it.
struct CloudTask {
    struct Configuration {
        /// Whatever it holds.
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

    /// None when it is somebody else's, of another chat, or runs at no set time.
    std::optional<ScheduledTask> task(const QString& owner, const QString& chat) const;
};
BOOST_DESCRIBE_STRUCT(CloudTask, (),
                      (id, userId, conversationId, triggerType, title, displayTitle, isEnabled, nextRunAt,
                       lastRunStatus, triggerConfig, executionTarget, schedule, defaultTimezone))

/// One that the agent tool runs, as it keeps it.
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

    /// None when it is another agent's or profile's, or the tool's own.
    std::optional<ScheduledTask> task(const VynConnection& connection, const QString& profile) const;

    /// What an agent's workspace on this computer holds, in order. Throws when it isn't the profile's.
    static Task<std::vector<ScheduledTask>> saved(VynCLI cli, VynConnection connection, QString profile);
};
BOOST_DESCRIBE_STRUCT(LocalTask, (),
                      (id, agent, profile, kind, internal, name, enabled, everyMs, nextRunAt, lastRunStatus))
