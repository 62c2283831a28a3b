#include "PendingVoiceCalls.h"

#include "APIRequest.h"
#include "ChatEvents.h"
#include "NetworkError.h"
#include "ProgramShutdown.h"
#include "RecentChats.h"

#include <QCoreApplication>
#include <QScopeGuard>

namespace {

constexpr int closeAttempts = 3;
constexpr int turnRetries = 6;

bool isUnavailable(const std::exception& failure) {
    return NetworkError::is(failure, NetworkError::Kind::unavailable);
}

APIRequest closeRequest(const PendingVoiceCall& call) {
    const auto name =
        call.liveID ? "sessions/" + *call.liveID : "attempts/" + call.attempt.toString(QUuid::WithoutBraces);
    return {"/voice/openai/live/" + name + "/close", HTTPMethod::post};
}

} // namespace

PendingVoiceCalls::PendingVoiceCalls(Session session)
    : SessionPart(std::move(session))
    , folder(RecentChats(this->session.account.id).directory + "/PendingCalls") {
    connect(&this->session.get<ChatEvents>(), &ChatEvents::received, this, [this](const ChatEvent& event) {
        if (event.type == u"connected")
            scope.start(completeLeftovers());
    });
    connect(qApp, &QCoreApplication::aboutToQuit, this,
            [this] { ProgramShutdown::shared().addLastRequest(waitUntilIdle()); });
    scope.start(completeLeftovers());
}

void PendingVoiceCalls::end() {
    SessionPart::end();
    for (const auto& [attempt, left] : unclosedCalls)
        scope.start(closeAfterwards(left.first, left.second));
}

Task<> PendingVoiceCalls::begin(QUuid attempt) {
    activeAttempts.insert(attempt);
    co_await RecentChats::worker().run(
        [call = PendingVoiceCall{.attempt = attempt}, folder = folder] { call.save(folder); });
}

void PendingVoiceCalls::update(const PendingVoiceCall& call) const {
    RecentChats::worker().post([call, folder = folder] { call.save(folder); });
}

void PendingVoiceCalls::finish(const PendingVoiceCall& call, const QString& closeToken) {
    update(call);
    unclosedCalls[call.attempt] = {call, closeToken};
    scope.start(session.token() ? complete(call) : closeAfterwards(call, closeToken));
}

Task<> PendingVoiceCalls::completeLeftovers() {
    const auto calls =
        co_await RecentChats::worker().run([folder = folder] { return PendingVoiceCall::load(folder); });
    for (const auto& call : calls)
        if (activeAttempts.insert(call.attempt).second)
            scope.start(complete(call));
}

/// If this fails, the session stays on the disk for the next attempt.
Task<> PendingVoiceCalls::complete(PendingVoiceCall call) {
    const auto done = qScopeGuard([&] { release(call.attempt); });
    try {
        co_await close(call, [this](const Endpoint& request) { return session.perform(request); });
        unclosedCalls.erase(call.attempt);
        if (call.liveID)
            for (const auto& turn : call.turns)
                co_await upload(*call.liveID, turn);
    } catch (const std::exception& failure) {
        if (!isUnavailable(failure))
            co_return;
        unclosedCalls.erase(call.attempt);
    }
    co_await RecentChats::worker().run([call, folder = folder] { call.remove(folder); });
}

Task<> PendingVoiceCalls::close(PendingVoiceCall call, Send send) {
    for (int attempt = 1;; ++attempt) {
        try {
            co_return co_await send(closeRequest(call));
        } catch (const std::exception&) {
            log.error("Voice close failed on attempt %1", attempt);
            if (attempt == closeAttempts)
                throw;
        }
        co_await sleepFor(attempt * 1s);
    }
}

/// Closes a voice session after the account's own session has ended. The transcript is only uploaded when the
/// account is signed in again.
Task<> PendingVoiceCalls::closeAfterwards(PendingVoiceCall call, QString token) {
    const auto done = qScopeGuard([&] { release(call.attempt); });
    const auto service = std::make_shared<NetworkClient>();
    try {
        co_await close(call, [&](const Endpoint& request) -> Task<> {
            co_await service->request<Acknowledgement>(request, token);
        });
    } catch (const std::exception&) {
        // It will be closed when the account is signed in again.
    }
}

Task<> PendingVoiceCalls::upload(QString liveID, LiveTranscriptChunk turn) {
    const auto request = APIRequest("/voice/openai/live/sessions/" + liveID + "/transcript", HTTPMethod::post)
                             .json(toJson(turn).toObject());
    for (int retry = 0;; ++retry) {
        try {
            co_return co_await session.perform(request);
        } catch (const std::exception& failure) {
            if (isUnavailable(failure))
                throw;
            if (retry == turnRetries) {
                log.error("Couldn’t save a call transcript turn");
                throw;
            }
        }
        co_await sleepFor(std::min(2s * (1 << retry), 60s));
    }
}

void PendingVoiceCalls::release(const QUuid& attempt) {
    activeAttempts.erase(attempt);
    std::exchange(change, {}).resolve({});
}

/// Returns when no voice session is running or being completed.
Task<> PendingVoiceCalls::waitUntilIdle() {
    while (isBusy())
        co_await change;
}
