#pragma once

#include "RowModel.h"
#include "ScheduledTask.h"
#include "Session.h"
#include "VynConnection.h"
#include "VynProfile.h"

#include <QPointer>

/// What one of the user's agents does at set times. When a change can't be proved, none can be made until
/// everything has been read again.
class VynSchedules : public QObject, public std::enable_shared_from_this<VynSchedules> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with its page.")

public:
    struct Row {
        QString task;
        /// It runs on the person's computer.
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

    /// First those of the cloud.
    ROWS(Rows, rows)
    /// The agent runs on another computer, which alone knows its local tasks.
    DERIVED(bool, elsewhere)
    DERIVED(bool, loading)
    DERIVED(bool, canChange)
    /// What has not worked; empty for nothing.
    DERIVED(QString, error)

public:
    /// Use `makeForViews`: the tasks hold it, so that a change ends although its page has closed.
    VynSchedules(Session session, VynIdentity vyn, VynCLI cli);

    /// Until the page has gone.
    RunningTask load();
    /// Tells how the tasks are that have run since, each in its place. Nothing happens when that can't be
    /// read.
    Task<> refresh();
    /// Pauses a task, or lets it run again.
    Q_INVOKABLE void toggle(const QString& task, bool onComputer);
    /// Moves a task of the cloud to another time of the day.
    Q_INVOKABLE void reschedule(const QString& task, const QDateTime& at);

    /// Shows it. What fails once that has gone is told wherever the person is.
    QPointer<const QObject> page;

    ObservedValue<std::vector<ScheduledTask>> cloud;
    ObservedValue<std::vector<ScheduledTask>> local;
    /// When the first of them runs, as they are shown.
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
    /// Where it runs, when it runs on a computer of the user's.
    std::optional<VynConnection> target;
    ObservedValue<bool> changing;
    /// Nobody knows whether the last change holds.
    ObservedValue<bool> uncertain;
    std::vector<QPropertyNotifier> changes;
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(VynSchedules::Row, (), (task, local, title, status, running, canPause, canMove, clock))
