#include "CloudMove.h"

#include "APIRequest.h"
#include "Clock.h"
#include "CloudWorkers.h"
#include "IdText.h"
#include "NetworkError.h"
#include "VynComputers.h"

#include <QSet>
#include <algorithm>

namespace {

constexpr int maxReads = 30;

struct CloudComputer {
    QUuid id;
    std::optional<QString> conversationId;
    /// "starting", "running" and "paused" computers can be used.
    QString status;
};
BOOST_DESCRIBE_STRUCT(CloudComputer, (), (id, conversationId, status))

struct CloudComputerPage {
    std::vector<CloudComputer> items;
    bool hasMore;
};
BOOST_DESCRIBE_STRUCT(CloudComputerPage, (), (items, hasMore))

struct CloudComputerState {
    QUuid sandboxId;
    std::optional<QString> conversationId;
    QString dbStatus;
    std::optional<bool> cliConnected;
    std::optional<QString> cliClientId;
};
BOOST_DESCRIBE_STRUCT(CloudComputerState, (),
                      (sandboxId, conversationId, dbStatus, cliConnected, cliClientId))

struct StartedProgram {
    QUuid sandboxId;
    std::optional<QString> conversationId;
    bool success;
    bool cliConnected;
    std::optional<QString> cliClientId;
};
BOOST_DESCRIBE_STRUCT(StartedProgram, (), (sandboxId, conversationId, success, cliConnected, cliClientId))

struct ResumedComputer {
    QUuid sandboxId;
};
BOOST_DESCRIBE_STRUCT(ResumedComputer, (), (sandboxId))

[[noreturn]] void refuse() {
    throw NetworkError(NetworkError::Kind::unavailable);
}

void expect(bool answer) {
    if (!answer)
        throw NetworkError(NetworkError::Kind::invalidResponse);
}

QString pathOf(const QUuid& sandbox) {
    return "/sandboxes/" + sandbox.toString(QUuid::WithoutBraces);
}

bool isUsable(const CloudComputer& computer, const QString& chat) {
    return computer.conversationId == chat &&
           (computer.status == u"starting" || computer.status == u"running" || computer.status == u"paused");
}

Task<std::vector<QUuid>> usableComputers(Session session, QString chat) {
    std::vector<QUuid> usable;
    QSet<QUuid> known;
    size_t received = 0;
    for (bool more = true; more;) {
        const auto page = co_await session.read<CloudComputerPage>(
            APIRequest("/sandboxes", HTTPMethod::get,
                       Parameters{{"conversation_id", chat}, {"skip", QString::number(received)}}));
        const auto before = known.size();
        for (const auto& computer : page.items) {
            if (!known.contains(computer.id) && isUsable(computer, chat))
                usable.push_back(computer.id);
            known.insert(computer.id);
        }
        // Otherwise, a service that keeps sending the same page would be asked forever.
        expect(!page.hasMore || known.size() > before);
        received += page.items.size();
        more = page.hasMore;
    }
    co_return usable;
}

Task<CloudComputerState> stateOf(QUuid sandbox, Session session, QString chat) {
    auto state =
        co_await session.read<CloudComputerState>(APIRequest(pathOf(sandbox) + "/status", HTTPMethod::get));
    expect(state.sandboxId == sandbox && state.conversationId == chat);
    co_return state;
}

} // namespace

CloudMove::CloudMove(VynIdentity vyn, VynPlacement source, Session session)
    : vyn(std::move(vyn))
    , source(std::move(source))
    , session(std::move(session))
    , attempt(QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper()) {}

Task<VynProfile> CloudMove::run(VynIdentity vyn, VynProfile profile, VynPlacement source, Session session) {
    if (!profile.matches(vyn, session.account.id) || VynPlacement::of(profile) != source ||
        source.movesHere())
        refuse();
    CloudMove move(vyn, source, session);
    const auto* const begun = std::get_if<VynPlacement::Preparing>(&source.place);
    const auto sandbox = begun ? begun->sandbox : co_await move.prepare(profile.sandboxId);
    std::exception_ptr failure;
    try {
        co_await move.assignComputer(sandbox);
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    // The move may have succeeded although a response was lost.
    try {
        co_return co_await move.confirmed(sandbox);
    } catch (const std::exception&) {
        if (!failure)
            throw;
    }
    std::rethrow_exception(failure);
}

Task<QUuid> CloudMove::prepare(std::optional<QString> assigned) {
    const auto usable = co_await usableComputers(session, vyn.chat);
    if (assigned && isID(*assigned) && std::ranges::find(usable, QUuid(*assigned)) != usable.end())
        co_return QUuid(*assigned);
    expect(usable.size() < 2);
    if (!usable.empty())
        co_return usable.front();
    co_await checkSource();
    log.info("Creating cloud computer for attempt %1", attempt);
    const auto made = co_await session.read<CloudComputer>(
        APIRequest("/sandboxes", HTTPMethod::post)
            .json({{"conversation_id", vyn.chat}, {"template", "vyn-computer"}}));
    expect(made.conversationId == vyn.chat);
    co_return made.id;
}

Task<> CloudMove::assignComputer(QUuid sandbox) {
    const auto client = co_await start(sandbox);
    const auto wanted = wireName(VynRuntime::vyn);
    if (co_await engine(sandbox, client) != wanted) {
        co_await placementAfterStart(sandbox);
        co_await session.get<VynComputers>().useVyn(client);
        if (co_await engine(sandbox, client) != wanted)
            refuse();
    }
    const auto placement = co_await placementAfterStart(sandbox);
    if (placement.movesHere())
        co_return;
    log.info("Selecting cloud for attempt %1", attempt);
    co_await session.perform(placement.selectCloud(sandbox));
}

Task<QString> CloudMove::start(QUuid sandbox) {
    bool isResumed = false;
    for (int reads = 0; reads < maxReads; ++reads) {
        const auto status = (co_await stateOf(sandbox, session, vyn.chat)).dbStatus;
        if (status == u"running" || status == u"error")
            co_return co_await bootstrap(sandbox);
        if (status != u"paused" && status != u"starting")
            refuse();
        if (status == u"paused" && !std::exchange(isResumed, true))
            co_await resume(sandbox);
        co_await sleepFor(1s);
    }
    throw TransportFailure(TransportFailure::Reason::timedOut);
}

Task<> CloudMove::resume(QUuid sandbox) {
    co_await checkSource();
    const auto resumed =
        co_await session.read<ResumedComputer>(APIRequest(pathOf(sandbox) + "/resume", HTTPMethod::post));
    expect(resumed.sandboxId == sandbox);
}

Task<QString> CloudMove::bootstrap(QUuid sandbox) {
    co_await checkSource();
    log.info("Starting cloud worker for attempt %1", attempt);
    const auto program = co_await session.read<StartedProgram>(
        APIRequest(pathOf(sandbox) + "/runtime/bootstrap", HTTPMethod::post)
            .json({{"conversation_id", vyn.chat}, {"wait_for_cli", true}}));
    const auto client = program.cliClientId.value_or(QString());
    if (!program.success || program.sandboxId != sandbox || program.conversationId != vyn.chat ||
        !program.cliConnected || client.isEmpty())
        refuse();
    co_return client;
}

Task<QString> CloudMove::engine(QUuid sandbox, QString client) {
    const auto workers =
        co_await session.read<CloudWorkers>(APIRequest("/clients/diagnostics", HTTPMethod::get));
    const auto engine = workers.runtime(client, sandbox, vyn, session.account.id).value_or(QString());
    if (engine.isEmpty() || !session.token())
        refuse();
    co_return engine;
}

Task<VynPlacement> CloudMove::placementAfterStart(QUuid sandbox) {
    const auto placement = VynPlacement::of(co_await VynIdentity::profile(vyn, session));
    const auto* const local = std::get_if<VynPlacement::Local>(&source.place);
    const bool isExpected =
        placement &&
        (placement == source || placement == VynPlacement{VynPlacement::Cloud{sandbox}} ||
         (local && placement == VynPlacement{VynPlacement::Preparing{sandbox, local->connection}}));
    if (!isExpected)
        refuse();
    co_return *placement;
}

Task<VynProfile> CloudMove::confirmed(QUuid sandbox) {
    const auto state = co_await stateOf(sandbox, session, vyn.chat);
    const auto client = state.cliClientId.value_or(QString());
    if (state.cliConnected != true || client.isEmpty() ||
        co_await engine(sandbox, client) != wireName(VynRuntime::vyn))
        refuse();
    auto profile = co_await VynIdentity::profile(vyn, session);
    if (VynPlacement::of(profile) != VynPlacement{VynPlacement::Cloud{sandbox}} || !session.token())
        refuse();
    log.info("Confirmed cloud move for attempt %1", attempt);
    co_return profile;
}

Task<> CloudMove::checkSource() {
    if (VynPlacement::of(co_await VynIdentity::profile(vyn, session)) != source)
        refuse();
}
