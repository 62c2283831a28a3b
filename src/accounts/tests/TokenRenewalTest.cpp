#include "APIRequest.h"
#include "AppStateTest.h"
#include "AuthEndpoint.h"
#include "Clock.h"
#include "Files.h"
#include "KeyValueStore.h"
#include "NetworkError.h"

#include <QFile>

using service::Fault;

using TokenRenewalTest = AppStateTest;

TEST_F(TokenRenewalTest, RenewsTheTokenOnceForAllRefusedRequests) {
    signIn("nora");
    service.sessions.expire(service.id("nora"));
    service.server.fault("POST", refreshRoute, {.kind = Fault::held});
    TaskScope scope;
    int answered = 0;
    const auto request = [&]() -> Task<> {
        co_await app->authenticated<Account>(AuthEndpoint::me());
        ++answered;
    };
    const auto first = scope.start(request);
    EVENTUALLY(requests("POST", refreshRoute) == 1);
    for (int i = 0; i < 10; ++i)
        scope.start(request);
    EVENTUALLY(requests("GET", sessionRoute) == 12); // including the one of the sign-in
    // The other requests still need the renewal, so it isn't cancelled.
    first.cancel();
    service.server.removeFault("POST", refreshRoute);
    EVENTUALLY(answered == 10);
    EXPECT_EQ(requests("POST", refreshRoute), 1u);
    restart();
    EXPECT_TRUE(app->signedIn.value());
}

TEST_F(TokenRenewalTest, KeepsTheRefreshTokenIfARenewalReturnsNone) {
    signIn("nora");
    service.sessions.givesRefreshTokens = false;
    for (int i = 0; i < 2; ++i) {
        service.sessions.expire(service.id("nora"));
        EXPECT_NO_THROW(await(app->authenticated<Account>(AuthEndpoint::me())));
    }
}

TEST_F(TokenRenewalTest, KeepsUsingRenewedTokensThatCannotBeStored) {
    signIn("nora");
    service.sessions.expire(service.id("nora"));
    const auto before = service.secrets.items.at(item);
    {
        ManualClock clock;
        service.secrets.failure = SecretsFailure::Reason::locked;
        await(app->authenticated<Account>(AuthEndpoint::me()));
        EXPECT_NO_THROW(await(app->authenticated<Account>(AuthEndpoint::me())));
        EXPECT_EQ(service.secrets.items.at(item), before);
        // The dialog for the password must not open again, because the person may be typing a message.
        clock.advance(1h);
        EXPECT_EQ(service.secrets.refusals, 1);
        EXPECT_NE(app->accountError.value(), QString());
        service.secrets.failure.reset();
        clock.advance(5min);
    }
    EXPECT_NE(service.secrets.items.at(item), before);
    restart();
    EXPECT_TRUE(app->signedIn.value());
}

TEST_F(TokenRenewalTest, RepeatsARenewalWhoseResponseWasLost) {
    signIn("nora");
    service.sessions.expire(service.id("nora"));
    service.server.fault("POST", refreshRoute, {.kind = Fault::handledThenCut});
    EXPECT_ANY_THROW(await(app->authenticated<Account>(AuthEndpoint::me())));
    service.server.removeFault("POST", refreshRoute);
    EXPECT_EQ(await(app->authenticated<Account>(AuthEndpoint::me())).id, service.id("nora"));
}

TEST_F(TokenRenewalTest, EndsASessionThatCannotBeRenewed) {
    signIn("nora");
    // Chats are deleted, because they can be downloaded again. Data that the service doesn't have is kept
    // until the account signs in again.
    const auto folder =
        Files::caches() + '/' + bundleIdentifier + "/RecentChats/" + Files::hashedName(service.id("nora"));
    Files::makeFolder(folder);
    const auto marks = "unread." + service.id("nora");
    KeyValueStore::standard().setData(marks, "x");
    service.sessions.revoke(service.id("nora"));
    EXPECT_THROW(await(app->authenticated<Account>({.path = "/users/me/settings"})), NetworkError);
    EXPECT_FALSE(app->signedIn.value());
    EXPECT_EQ(app->error.value(), "Your session expired. Sign in again.");
    EXPECT_FALSE(QFile::exists(folder));
    EXPECT_TRUE(KeyValueStore::standard().data(marks));

    signIn("nora");
    service.sessions.revoke(service.id("nora"));
    restart();
    EXPECT_FALSE(app->signedIn.value());
    EXPECT_EQ(app->error.value(), "Your session expired. Sign in again.");
}

TEST_F(TokenRenewalTest, EndsASessionOnceForAllRefusedRequests) {
    signIn("nora");
    service.sessions.revoke(service.id("nora"));
    service.secrets.delay = 100ms;
    int ended = 0;
    QObject::connect(app.get(), &AppStateViewModel::sessionEnded, [&] { ++ended; });
    std::vector<RunningTask> requests;
    TaskScope scope;
    for (int i = 0; i < 10; ++i)
        requests.push_back(scope.start([&]() -> Task<> {
            try {
                co_await app->authenticated<Account>(AuthEndpoint::me());
                ADD_FAILURE();
            } catch (const NetworkError&) {
            }
        }));
    EVENTUALLY(std::ranges::none_of(requests, &RunningTask::isRunning));
    EXPECT_FALSE(app->signedIn.value());
    EXPECT_EQ(ended, 1);
}

TEST_F(TokenRenewalTest, StaysSignedInWhenOneRequestIsRefused) {
    signIn("nora");
    service.server.fault("GET", "/api/v1/users/me/settings", {.kind = Fault::refused, .status = 401});
    // The second time, the refresh token is refused as well.
    for (int i = 0; i < 2; ++i) {
        try {
            await(app->authenticated<Acknowledgement>({.path = "/users/me/settings"}));
            ADD_FAILURE();
        } catch (const NetworkError& error) {
            EXPECT_EQ(error, NetworkError(NetworkError::Kind::emailSignInRequired));
        }
        service.server.fault("POST", refreshRoute, {.kind = Fault::refused, .status = 401});
    }
    EXPECT_TRUE(app->signedIn.value());
}

TEST_F(TokenRenewalTest, DiscardsARenewalForAPreviousSession) {
    signIn("nora");
    service.sessions.expire(service.id("nora"));
    service.server.fault("POST", refreshRoute, {.kind = Fault::held});
    TaskScope scope;
    const auto request = scope.start([&]() -> Task<> {
        co_await app->authenticated<Account>(AuthEndpoint::me());
        ADD_FAILURE();
    });
    EVENTUALLY(requests("POST", refreshRoute) == 1);
    await(app->signOut());
    EVENTUALLY(!request.isRunning());
    signIn("hana");
    const auto saved = service.secrets.items.at(item);
    service.server.removeFault("POST", refreshRoute);
    EXPECT_EQ(await(app->authenticated<Account>(AuthEndpoint::me())).id, service.id("hana"));
    EXPECT_EQ(service.secrets.items.at(item), saved);
}
