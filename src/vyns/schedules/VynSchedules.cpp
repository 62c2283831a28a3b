#include "VynSchedules.h"

#include "APIRequest.h"
#include "Clock.h"
#include "FailureReporter.h"
#include "NetworkError.h"
#include "PendingWork.h"

#include <QScopeGuard>
#include <algorithm>

namespace {

struct Automations {
    std::vector<CloudTask> automations;
};
BOOST_DESCRIBE_STRUCT(Automations, (), (automations))

/// The agent tool's response to a change.
struct Receipt {
    bool ok;
    QString action;
    std::optional<LocalTask> job;
};
BOOST_DESCRIBE_STRUCT(Receipt, (), (ok, action, job))

/// Thrown if the agent's process isn't running on this computer, because it has to make the change.
struct Disconnected {};

void require(bool holds) {
    if (!holds)
        throw NetworkError(NetworkError::Kind::unavailable);
}

/// Whether the task is still as the person has seen it. If it was due, it may have run since then, which
/// doesn't count as a change.
bool isStill(const ScheduledTask& shown, std::optional<ScheduledTask> now) {
    if (now && shown.next && *shown.next <= Clock::date()) {
        now->next = shown.next;
        now->lastStatus = shown.lastStatus;
    }
    return now == shown;
}

std::optional<ScheduledTask> found(const std::vector<ScheduledTask>& tasks, const QString& id) {
    const auto task = std::ranges::find(tasks, id, &ScheduledTask::id);
    return task == tasks.end() ? std::nullopt : std::optional(*task);
}

} // namespace

VynSchedules::VynSchedules(Session session, VynIdentity vyn, VynCLI cli)
    : session(std::move(session))
    , vyn(std::move(vyn))
    , cli(std::move(cli)) {
    canChange.setBinding([this] { return !loading && !changing && !uncertain; });
    for (auto* const tasks : {&cloud, &local})
        tasks->onChange(this, &VynSchedules::show);
}

void VynSchedules::show() {
    std::vector<Row> shown;
    std::optional<QDateTime> first;
    for (const auto* const tasks : {&cloud, &local})
        for (const auto& task : tasks->value()) {
            if (task.next && (!first || *task.next < *first))
                first = task.next;
            shown.push_back({.task = task.id,
                             .local = tasks == &local,
                             .title = task.title,
                             .status = task.status(),
                             .running = task.enabled,
                             .canPause = task.canPause,
                             .canMove = task.clock.has_value(),
                             .clock = task.clock.value_or(ScheduleTime())});
        }
    rows.set(std::move(shown));
    next = first;
}

RunningTask VynSchedules::load() {
    if (loading || changing)
        return {};
    loading = true;
    return scope.start(reload());
}

Task<> VynSchedules::reload() {
    const auto ended = qScopeGuard([this] { loading = false; });
    cloud = std::vector<ScheduledTask>();
    local = std::vector<ScheduledTask>();
    target.reset();
    elsewhere = false;
    error = QString();
    uncertain = false;
    co_await session.get<PendingWork>().changesEnded();
    try {
        cloud = co_await readCloud();
    } catch (const std::exception&) {
        error = tr("Couldn’t load scheduled tasks.");
    }
    if (!target)
        co_return;
    if (!cli.isHere(*target)) {
        elsewhere = true;
        co_return;
    }
    try {
        local = co_await readLocal();
    } catch (const std::exception&) {
        if (error.value().isEmpty())
            error = tr("Couldn’t load tasks on this computer.");
    }
}

Task<> VynSchedules::refresh() {
    const auto shown = [this] { return std::pair(cloud.value(), local.value()); };
    const auto before = shown();
    std::vector<ScheduledTask> inCloud, here;
    try {
        if (!before.first.empty())
            inCloud = co_await readCloud();
        if (target && !before.second.empty())
            here = co_await readLocal();
    } catch (const std::exception&) {
        co_return;
    }
    // The person may have changed a task during the request.
    if (!canChange || shown() != before)
        co_return;
    for (const auto& task : inCloud)
        replace(cloud, task);
    for (const auto& task : here)
        replace(local, task);
}

Task<std::vector<ScheduledTask>> VynSchedules::readCloud() {
    target = VynConnection::current(co_await VynIdentity::profile(vyn, session));
    const auto list = co_await session.read<Automations>(
        APIRequest("/automations", HTTPMethod::get,
                   Parameters{{"conversation_id", vyn.chat}, {"include_disabled", "true"}}));
    std::vector<ScheduledTask> tasks;
    for (const auto& automation : list.automations)
        if (auto task = automation.task(session.account.id, vyn.chat))
            tasks.push_back(std::move(*task));
    co_return ScheduledTask::upcoming(std::move(tasks));
}

Task<std::vector<ScheduledTask>> VynSchedules::readLocal() {
    const auto connection = *target;
    const auto profile = co_await VynCLI::verifiedBinding(cli, connection, session.account.id);
    co_return co_await LocalTask::saved(cli, connection, profile);
}

void VynSchedules::toggle(const QString& task, bool onComputer) {
    const auto shown = found(onComputer ? local : cloud, task);
    if (!canChange || !shown || !shown->canPause)
        return;
    change([this, task = *shown, onComputer] { return onComputer ? switchHere(task) : switchInCloud(task); });
}

void VynSchedules::reschedule(const QString& task, const QDateTime& at) {
    const auto shown = found(cloud, task);
    if (!canChange || !shown || !shown->clock)
        return;
    const auto schedule = shown->clock->value(at);
    const auto clock = ScheduleTime::parse(schedule, shown->clock->zone);
    if (clock && clock != shown->clock)
        change([this, task = *shown, schedule, clock = *clock] { return move(task, schedule, clock); });
}

void VynSchedules::change(std::function<Task<>()> work) {
    changing = true;
    scope.start(finish(std::move(work)));
}

Task<> VynSchedules::finish(std::function<Task<>()> work) {
    const auto ended = qScopeGuard([this] { changing = false; });
    const auto open = session.get<PendingWork>().begin();
    try {
        co_await work();
    } catch (const Disconnected&) {
        error = tr("Reconnect in Computer to change local tasks.");
    } catch (const std::exception&) {
        uncertain = true;
        error = tr("Couldn’t confirm the change. Check again.");
    }
    if (!page && !error.value().isEmpty())
        session.get<FailureReporter>().reportInBackground(error, tr("Scheduled Tasks"));
}

/// Returns the API path of the task. Throws if the task has changed since the person has seen it.
Task<QString> VynSchedules::checkedPath(ScheduledTask task) {
    const auto path = "/automations/" + pathSegment(task.id);
    const auto now = co_await session.read<CloudTask>(APIRequest(path, HTTPMethod::get));
    require(isStill(task, now.task(session.account.id, vyn.chat)));
    co_return path;
}

Task<> VynSchedules::switchInCloud(ScheduledTask task) {
    co_await VynIdentity::profile(vyn, session);
    const auto path = co_await checkedPath(task) + (task.enabled ? "/disable" : "/enable");
    const auto reply = co_await session.read<CloudTask>(APIRequest(path, HTTPMethod::post));
    const auto changed = reply.task(session.account.id, vyn.chat);
    require(changed && changed->id == task.id && changed->enabled != task.enabled);
    replace(cloud, *changed);
}

Task<> VynSchedules::switchHere(ScheduledTask task) {
    const auto isWhereItWas = [this]() -> Task<bool> {
        const auto now = VynConnection::current(co_await VynIdentity::profile(vyn, session));
        co_return now.has_value() && now == target;
    };
    require(co_await isWhereItWas());
    const auto connection = *target;
    const auto profile = co_await VynCLI::verifiedBinding(cli, connection, session.account.id);
    const auto runtime = co_await VynCLI::runtime(cli, connection, profile);
    if (!runtime || runtime->clientRunning != true || runtime->ipcReady != true)
        throw Disconnected();
    require(co_await isWhereItWas());
    require(isStill(task, found(co_await LocalTask::saved(cli, connection, profile), task.id)));
    cli.validate(connection, profile);

    const QString action = task.enabled ? "disable" : "enable";
    const auto answer =
        co_await VynCLI::run(cli, {.arguments = {"--profile", profile, "--agent", connection.name, "routine",
                                                 action, task.id, "--scope", "local", "--json"},
                                   .timeout = std::chrono::seconds(20)});
    const auto receipt = decodeJson<Receipt>(answer);
    const auto changed = receipt.job ? receipt.job->task(connection, profile) : std::nullopt;
    require(receipt.ok && receipt.action == action && changed && changed->id == task.id &&
            changed->enabled != task.enabled);
    replace(local, *changed);
}

Task<> VynSchedules::move(ScheduledTask task, QString schedule, ScheduleTime clock) {
    co_await VynIdentity::profile(vyn, session);
    const auto path = co_await checkedPath(task);
    const auto reply =
        co_await session.read<CloudTask>(APIRequest(path, HTTPMethod::patch).json({{"schedule", schedule}}));
    const auto changed = reply.task(session.account.id, vyn.chat);
    require(changed && changed->id == task.id && changed->enabled == task.enabled && changed->clock == clock);
    replace(cloud, *changed);
}

/// The task keeps its position until the next load.
void VynSchedules::replace(Tasks& tasks, const ScheduledTask& changed) {
    auto list = tasks.value();
    for (auto& task : list)
        if (task.id == changed.id)
            task = changed;
    tasks = std::move(list);
}

#include "moc_VynSchedules.cpp"
