#pragma once

#include "RowModel.h"
#include "ScheduledTask.h"
#include "Session.h"
#include "VynConnection.h"
#include "VynProfile.h"

#include <QPointer>

/// The scheduled tasks of one of the user's agents. If a change can't be confirmed, the tasks have to be
/// reloaded before the next change.
class VynSchedules : public QObject, public std::enable_shared_from_this<VynSchedules> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with its page.")

public:
    struct Row {
        QString task;
        /// Whether it runs on the person's computer instead of the cloud.
        bool local;
        QString title;
        QString status;
        bool running;
        bool canPause;
        bool canMove;
        ScheduleTime clock;
        bool operator==(const Row&) const = default;
        std::pair<bool, QString> key() const { return {local, task}; }
    };
    using Rows = RowModel<Row, &Row::key>;

    /// The tasks in the cloud, followed by those on this computer.
    ROWS(Rows, rows)
    /// Whether the agent runs on another computer. Only that computer has its local tasks.
    DERIVED(bool, elsewhere)
    DERIVED(bool, loading)
    DERIVED(bool, canChange)
    /// The error message of the last load or change, or empty.
    DERIVED(QString, error)

public:
    /// Use `makeSharedDeletedLater`: tasks keep the object alive, so that a change completes even if its page
    /// has closed.
    VynSchedules(Session session, VynIdentity vyn, VynCLI cli);

    /// Loads all tasks. Cancel the returned task when the page closes.
    RunningTask load();
    /// Updates the status of the loaded tasks without changing their order. Does nothing if that fails.
    Task<> refresh();
    /// Pauses or resumes a task.
    Q_INVOKABLE void toggle(const QString& task, bool onComputer);
    /// Changes the time of day of a task in the cloud.
    Q_INVOKABLE void reschedule(const QString& task, const QDateTime& at);

    /// The page that shows errors. Once it is closed, they are shown in the window in use.
    QPointer<const QObject> page;

    ObservedValue<std::vector<ScheduledTask>> cloud;
    ObservedValue<std::vector<ScheduledTask>> local;
    /// The time of the next run of any task.
    ObservedValue<std::optional<QDateTime>> next;

private:
    using Tasks = ObservedValue<std::vector<ScheduledTask>>;

    void show();
    Task<> reload();
    Task<std::vector<ScheduledTask>> readCloud();
    Task<std::vector<ScheduledTask>> readLocal();
    void change(std::function<Task<>()> work);
    Task<> finish(std::function<Task<>()> work);
    Task<QString> checkedPath(ScheduledTask task);
    Task<> switchInCloud(ScheduledTask task);
    Task<> switchHere(ScheduledTask task);
    Task<> move(ScheduledTask task, QString schedule, ScheduleTime clock);
    void replace(Tasks& tasks, const ScheduledTask& changed);

    const Session session;
    const VynIdentity vyn;
    const VynCLI cli;
    /// The agent's connection, if it runs on a computer of the user.
    std::optional<VynConnection> target;
    ObservedValue<bool> changing;
    /// Whether it is unknown if the last change has succeeded.
    ObservedValue<bool> uncertain;
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(VynSchedules::Row, (), (task, local, title, status, running, canPause, canMove, clock))
