#include "AppStateViewModel.h"
#include "AuthEndpoint.h"
#include "FailureReporter.h"
#include "NetworkError.h"
#include "PendingWork.h"
#include "StartAndWait.h"

#include <QScopeGuard>

// Requests of the accounts, and the renewal of their tokens.

namespace {

struct UnreadMessages {
    int unreadCount = 0;
};
BOOST_DESCRIBE_STRUCT(UnreadMessages, (), (unreadCount))

} // namespace

Task<std::optional<NetworkReply>> AppStateViewModel::trySend(Endpoint endpoint, QString token) {
    try {
        co_return co_await service->send(std::move(endpoint), std::move(token));
    } catch (const NetworkError& refusal) {
        if (refusal.kind != NetworkError::Kind::unauthorized)
            throw;
    }
    co_return std::nullopt;
}

Task<NetworkReply> AppStateViewModel::send(Endpoint endpoint) {
    const auto place = asking.emplace(asking.end(), Strand::current()->weak_from_this());
    const auto done = qScopeGuard([this, place] { asking.erase(place); });
    // Requests that only read something end with their caller.
    if (endpoint.method == HTTPMethod::get)
        co_return co_await sendRenewing(std::move(endpoint));
    auto& work = activeSession->get<PendingWork>();
    // Uploads end with their caller, too, because they report their progress to it.
    if (endpoint.uploadFile) {
        const auto open = work.begin(PendingWork::Kind::upload);
        co_return co_await sendRenewing(std::move(endpoint));
    }
    auto open = work.begin();
    const SharedPromise<NetworkReply> answer;
    const auto asker = std::make_shared<std::monostate>();
    const auto sending = scope.start([this, endpoint = std::move(endpoint), answer, open = std::move(open),
                                      session = *activeSession, page = std::weak_ptr(asker)]() -> Task<> {
        try {
            answer.resolve(co_await sendRenewing(endpoint));
        } catch (const std::exception& failure) {
            if (page.expired())
                session.get<FailureReporter>().reportInBackground(failure);
            answer.fail(std::current_exception());
        } catch (...) {
            answer.fail(std::current_exception());
        }
    });
    try {
        co_return co_await answer;
    } catch (const Cancelled&) {
        sending.cancel();
        throw;
    }
}

Task<NetworkReply> AppStateViewModel::sendRenewing(Endpoint endpoint) {
    const auto active = tokens();
    if (!active)
        throw NetworkError(NetworkError::Kind::unauthorized);
    const auto start = sessionID.value();
    const auto reply = co_await trySend(endpoint, active->accessToken);
    checkSession(start);
    if (reply)
        co_return *reply;
    checkCancelled();

    const bool asksForAccount = endpoint.path == u"/auth/me";
    if (const auto renewed = co_await renew(*active)) {
        checkSession(start);
        const auto repeated = co_await trySend(endpoint, renewed->accessToken);
        checkSession(start);
        if (repeated)
            co_return *repeated;
        // The token is valid, but the service doesn't accept it for this request.
        if (!asksForAccount)
            throw NetworkError(NetworkError::Kind::emailSignInRequired);
    } else {
        checkCancelled();
        checkSession(start);
        if (!asksForAccount)
            if (const auto known = co_await trySend(AuthEndpoint::me(), active->accessToken)) {
                checkSession(start);
                const auto owner = known->as<Account>();
                if (!account() || account()->id != owner.id)
                    throw Interrupted();
                throw NetworkError(NetworkError::Kind::emailSignInRequired);
            }
    }
    const NetworkError expired(NetworkError::Kind::unauthorized);
    if (sessionID.value() == start)
        co_await startAndWait(scope, [this, expired]() -> Task<> {
            expiring = true;
            co_await leave();
            expiring = false;
            // The view with the request closes together with its session, so the sign-in page shows the
            // reason.
            if (!signedIn)
                error = expired.description();
        });
    throw expired;
}

/// Returns the tokens that replace refused ones, or nothing if the session can't be renewed.
Task<std::optional<TokenResponse>> AppStateViewModel::renew(TokenResponse refused) {
    const auto active = tokens();
    // Another request has renewed the tokens after this one was sent.
    if (active && active->accessToken != refused.accessToken)
        co_return active;
    if (!refresh) {
        if (!refused.refreshToken)
            co_return std::nullopt;
        refresh = SharedTask<TokenResponse>(renewNow(*refused.refreshToken));
    }
    try {
        co_return co_await refresh.value();
    } catch (const NetworkError& refusal) {
        if (refusal.kind != NetworkError::Kind::unauthorized)
            throw;
    }
    co_return std::nullopt;
}

Task<TokenResponse> AppStateViewModel::renewNow(QString refreshToken) {
    const auto start = sessionID.value();
    try {
        auto fresh = co_await exchange(refreshToken);
        checkSession(start);
        fresh.account = account();
        // Use the new tokens immediately, even if they can't be saved, because the service doesn't accept the
        // old ones any more.
        auto sessions = saved.value();
        sessions.select(fresh);
        use(std::move(sessions));
        refresh = {};
        co_return fresh;
    } catch (const std::exception&) {
        if (sessionID.value() == start)
            refresh = {};
        throw;
    }
}

Task<TokenResponse> AppStateViewModel::exchange(QString refreshToken) {
    auto fresh = co_await service->request<TokenResponse>(AuthEndpoint::refreshToken(refreshToken));
    if (fresh.refreshToken.value_or(QString()).isEmpty())
        fresh.refreshToken = refreshToken;
    co_return fresh;
}

Task<NetworkReply> AppStateViewModel::sendFor(QString account, Endpoint endpoint) {
    const auto lock = co_await othersMutex.lock();
    auto tokens = saved.value().session(account);
    if (!tokens || saved.value().activeID == account)
        throw NetworkError(NetworkError::Kind::unauthorized);
    if (const auto reply = co_await trySend(endpoint, tokens->accessToken))
        co_return *reply;
    checkCancelled();
    if (!tokens->refreshToken)
        throw NetworkError(NetworkError::Kind::unauthorized);
    tokens = co_await exchange(*tokens->refreshToken);
    // Keep the new tokens even if the request fails, because the service doesn't accept the old ones any
    // more.
    auto sessions = saved.value();
    sessions.renew(account, *tokens);
    use(std::move(sessions));
    co_return co_await service->send(std::move(endpoint), tokens->accessToken);
}

Task<> AppStateViewModel::countUnread() {
    QHash<QString, int> counts;
    for (const auto& other : accounts()) {
        if (saved.value().activeID == other.id)
            continue;
        try {
            const auto reply = co_await sendFor(other.id, {.path = "/user-conversations/unread-count"});
            counts[other.id] = reply.as<UnreadMessages>().unreadCount;
        } catch (const std::exception&) {
            // The error is shown when the person switches to this account.
        }
    }
    unreadElsewhere = counts;
}
