#include "APIRequest.h"
#include "AppStateViewModel.h"
#include "AuthEndpoint.h"
#include "Awaiting.h"
#include "Clock.h"
#include "FailureNotices.h"
#include "Files.h"
#include "KeyValueStore.h"
#include "NetworkError.h"
#include "PendingWork.h"
#include "PublicProfilePreview.h"
#include "TestService.h"

#include <QFile>
#include <QTest>
#include <gmock/gmock.h>

using service::Fault;
using testing::StartsWith;

namespace {

const QByteArray refreshRoute = "/api/v1/auth/refresh";
const QByteArray sessionRoute = "/api/v1/auth/me";

class AppState : public testing::Test {
protected:
    void signIn(const QString& name) {
        const auto email = name + "@example.com";
        ASSERT_TRUE(await(app->requestCode(email)));
        await(app->verify(email, service.code(email)));
        ASSERT_EQ(app->error.value(), QString());
    }
    /// Ends the program and starts it again.
    void restart() {
        app = std::make_unique<AppStateViewModel>();
        await(app->restore());
    }
    size_t requests(const QByteArray& method, const QByteArray& route) const {
        return service.server.requests(method, route).size();
    }

    const SecretItem item{bundleIdentifier, "session"};
    TestService service;
    std::unique_ptr<AppStateViewModel> app = std::make_unique<AppStateViewModel>();
};

} // namespace

TEST_F(AppState, KeepsASignInAfterARestart) {
    await(app->restore());
    EXPECT_FALSE(app->signedIn.value());
    signIn("nora");
    const auto id = app->account()->id;
    restart();
    EXPECT_TRUE(app->signedIn.value());
    EXPECT_EQ(app->account()->id, id);
}

TEST_F(AppState, ExplainsAWrongCode) {
    await(app->requestCode("nora@example.com"));
    await(app->verify("nora@example.com", "000000"));
    EXPECT_EQ(app->error.value(), "Invalid or expired code. Try again or request another code.");
    EXPECT_FALSE(app->busy.value());
    EXPECT_TRUE(service.secrets.items.empty());
}

TEST_F(AppState, SavesNothingIfASignInFails) {
    const std::pair<QByteArray, QByteArray> steps[] = {{"POST", "/api/v1/auth/email-code/login"},
                                                       {"GET", sessionRoute}};
    for (const auto& [method, route] : steps) {
        await(app->requestCode("nora@example.com"));
        service.server.fault(method, route, {.kind = Fault::handledThenCut});
        await(app->verify("nora@example.com", service.code("nora@example.com")));
        EXPECT_EQ(app->error.value(), "The network connection was lost.") << route.constData();
        EXPECT_FALSE(app->busy.value() || app->signedIn.value()) << route.constData();
        EXPECT_TRUE(service.secrets.items.empty()) << route.constData();
        service.server.removeFault(method, route);
    }
    signIn("nora");
}

TEST_F(AppState, ACodeCanBeUsedAgainIfTheSignInWasNotSaved) {
    const QString email = "nora@example.com";
    await(app->requestCode(email));
    const auto code = service.code(email);
    service.secrets.failure = SecretsFailure::Reason::locked;
    await(app->verify(email, code));
    EXPECT_NE(app->error.value(), QString());
    EXPECT_FALSE(app->signedIn.value());
    service.secrets.failure.reset();
    await(app->verify(email, code));
    EXPECT_EQ(app->error.value(), QString());
    EXPECT_TRUE(app->signedIn.value());
    // After signing out, the code isn't valid any more.
    await(app->signOut());
    await(app->verify(email, code));
    EXPECT_FALSE(app->signedIn.value());
}

TEST_F(AppState, CompletesASignInWhoseViewClosesWhileItIsBeingSaved) {
    await(app->restore());
    await(app->requestCode("nora@example.com"));
    ManualClock clock;
    service.secrets.delay = 1s;
    {
        TaskScope view;
        view.start(app->verify("nora@example.com", service.code("nora@example.com")));
        EVENTUALLY(service.secrets.items.contains(item));
    }
    EXPECT_FALSE(app->busy.value() || app->signedIn.value());
    const auto session = app->sessionID.value();
    clock.advance(1s);
    EXPECT_TRUE(app->signedIn.value());
    EXPECT_NE(app->sessionID.value(), session);
}

TEST_F(AppState, SwitchesBetweenAccountsAndSignsOneOut) {
    signIn("nora");
    const auto nora = *app->account();
    signIn("hana");
    const auto hana = *app->account();
    const auto session = app->sessionID.value();

    await(app->switchAccount(nora));
    EXPECT_EQ(app->account(), nora);
    EXPECT_NE(app->sessionID.value(), session);
    EXPECT_EQ(app->accounts().size(), 2u);

    const auto folder =
        Files::caches() + '/' + bundleIdentifier + "/RecentChats/" + Files::hashedName(nora.id);
    Files::makeFolder(folder);
    KeyValueStore::standard().setData("unread." + nora.id, "x");
    KeyValueStore::standard().setData("unread." + hana.id, "x");
    await(app->signOut());
    EXPECT_FALSE(app->signedIn.value());
    EXPECT_FALSE(QFile::exists(folder));
    EXPECT_FALSE(KeyValueStore::standard().data("unread." + nora.id));
    EXPECT_TRUE(KeyValueStore::standard().data("unread." + hana.id));

    await(app->removeSavedAccount(hana));
    EXPECT_TRUE(app->accounts().empty());
    EXPECT_TRUE(service.secrets.items.empty());
}

TEST_F(AppState, ShowsAnErrorIfAnAccountCannotBeRemoved) {
    signIn("nora");
    const auto nora = *app->account();
    signIn("hana");
    await(app->signOut());
    service.secrets.failure = SecretsFailure::Reason::locked;
    await(app->removeSavedAccount(nora));
    EXPECT_THAT(app->error.value().toStdString(), StartsWith("Couldn’t sign out. "));
    EXPECT_EQ(app->accounts().size(), 1u);
    service.secrets.failure = {};
    await(app->removeSavedAccount(nora));
    EXPECT_EQ(app->error.value(), QString());
    EXPECT_TRUE(app->accounts().empty());
}

TEST_F(AppState, SwitchRenewsARefusedToken) {
    signIn("nora");
    const auto nora = *app->account();
    signIn("hana");
    service.sessions.expire(nora.id);
    await(app->switchAccount(nora));
    EXPECT_EQ(app->account()->id, nora.id);

    service.sessions.revoke(service.id("hana"));
    await(app->switchAccount(app->accounts().back()));
    EXPECT_THAT(app->accountError.value().toStdString(), StartsWith("Sign in to "));
    EXPECT_EQ(app->account()->id, nora.id);
    EXPECT_EQ(app->switchingID.value(), QString());
}

TEST_F(AppState, CountsTheUnreadMessagesOfInactiveAccounts) {
    signIn("nora");
    const auto nora = *app->account();
    signIn("hana");
    service.say(service.direct("nora", "omar"), "omar", "Lunch?");
    service.sessions.expire(nora.id);
    service.server.fault("POST", refreshRoute, {.kind = Fault::held});
    app->startCountingUnread();
    EVENTUALLY(requests("POST", refreshRoute) == 1);
    // A refresh token can be used only once, so the switch has to wait for the new one.
    TaskScope scope;
    const auto switching = scope.start(app->switchAccount(nora));
    service.server.removeFault("POST", refreshRoute);
    EVENTUALLY(!switching);
    EXPECT_EQ(app->account()->id, nora.id);
    EVENTUALLY(app->unreadElsewhere.value() == (QHash<QString, int>{{nora.id, 1}}));
    EXPECT_EQ(requests("POST", refreshRoute), 1u);

    app->startCountingUnread();
    EVENTUALLY(app->unreadElsewhere.value() == (QHash<QString, int>{{service.id("hana"), 0}}));
}

TEST_F(AppState, KeepsRenewedTokensIfTheSwitchFails) {
    signIn("nora");
    const auto nora = *app->account();
    signIn("hana");
    service.sessions.expire(nora.id);
    service.server.fault("POST", refreshRoute, {.kind = Fault::held});
    TaskScope scope;
    const auto switching = scope.start(app->switchAccount(nora));
    EVENTUALLY(requests("POST", refreshRoute) == 1);
    service.server.fault("GET", sessionRoute, {.kind = Fault::refused, .status = 503});
    service.server.removeFault("POST", refreshRoute);
    EVENTUALLY(!switching);
    EXPECT_NE(app->account()->id, nora.id);
    service.server.removeFault("GET", sessionRoute);
    await(app->switchAccount(nora));
    EXPECT_EQ(app->account()->id, nora.id);
}

TEST_F(AppState, KeepsTheActiveAccountIfASwitchFails) {
    signIn("nora");
    const auto nora = *app->account();
    signIn("hana");
    const auto session = app->sessionID.value();
    const auto saved = service.secrets.items.at(item);
    service.server.fault("GET", sessionRoute, {.kind = Fault::refused, .status = 500});
    await(app->switchAccount(nora));
    EXPECT_EQ(app->accountError.value(), "Couldn’t switch to Nora. Broken for a test.");
    EXPECT_EQ(app->sessionID.value(), session);
    EXPECT_EQ(service.secrets.items.at(item), saved);
}

TEST_F(AppState, RenewsTheTokenOnceForAllRefusedRequests) {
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

TEST_F(AppState, KeepsTheRefreshTokenIfARenewalReturnsNone) {
    signIn("nora");
    service.sessions.givesRefreshTokens = false;
    for (int i = 0; i < 2; ++i) {
        service.sessions.expire(service.id("nora"));
        EXPECT_NO_THROW(await(app->authenticated<Account>(AuthEndpoint::me())));
    }
}

TEST_F(AppState, KeepsUsingRenewedTokensThatCannotBeStored) {
    signIn("nora");
    service.sessions.expire(service.id("nora"));
    const auto before = service.secrets.items.at(item);
    {
        ManualClock clock;
        service.secrets.failure = SecretsFailure::Reason::locked;
        await(app->authenticated<Account>(AuthEndpoint::me()));
        EXPECT_NO_THROW(await(app->authenticated<Account>(AuthEndpoint::me())));
        EXPECT_EQ(service.secrets.items.at(item), before);
        // Don't ask for the password again, because somebody might type a message into the dialog.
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

TEST_F(AppState, RepeatsARenewalWhoseResponseWasLost) {
    signIn("nora");
    service.sessions.expire(service.id("nora"));
    service.server.fault("POST", refreshRoute, {.kind = Fault::handledThenCut});
    EXPECT_ANY_THROW(await(app->authenticated<Account>(AuthEndpoint::me())));
    service.server.removeFault("POST", refreshRoute);
    EXPECT_EQ(await(app->authenticated<Account>(AuthEndpoint::me())).id, service.id("nora"));
}

TEST_F(AppState, EndsASessionThatCannotBeRenewed) {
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

TEST_F(AppState, EndsASessionOnceForAllRefusedRequests) {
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

TEST_F(AppState, StaysSignedInWhenOneRequestIsRefused) {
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

TEST_F(AppState, SignsOutIfTheTokenBelongsToAnotherAccount) {
    service.secrets.items[item] =
        encodeJson(TokenResponse{.accessToken = service.signIn("hana").accessToken,
                                 .account = Account{.id = service.id("nora"), .username = "nora"}});
    restart();
    EXPECT_FALSE(app->signedIn.value());
    EXPECT_EQ(app->error.value(), "Sign in to nora again.");
    EXPECT_TRUE(service.secrets.items.empty());
}

TEST_F(AppState, StaysSignedInWithoutTheService) {
    signIn("nora");
    service.server.fault("GET", sessionRoute, {.kind = Fault::cut});
    restart();
    EXPECT_TRUE(app->signedIn.value());
    EXPECT_EQ(app->error.value(), QString());
}

TEST_F(AppState, NeverOverwritesSignInsThatItCannotRead) {
    signIn("nora");
    service.secrets.failure = SecretsFailure::Reason::locked;
    restart();
    EXPECT_NE(app->error.value(), QString());
    EXPECT_FALSE(app->restoring.value());
    service.secrets.failure.reset();
    signIn("hana");
    EXPECT_EQ(app->accounts().size(), 2u);

    // The document may be from a later version, for example. The person can still use the program.
    service.secrets.items[item] = "not a document";
    restart();
    EXPECT_NE(app->error.value(), QString());
    signIn("paul");
    EXPECT_TRUE(app->signedIn.value());
    EXPECT_EQ(service.secrets.items.at(item), "not a document");
}

TEST_F(AppState, SignsInUntilTheProgramEndsIfThereIsNoKeyring) {
    signIn("nora");
    service.secrets.failure = SecretsFailure::Reason::missing;
    restart();
    EXPECT_NE(app->error.value(), QString());
    EXPECT_FALSE(app->restorable.value());
    signIn("hana");
    EXPECT_EQ(app->accounts().size(), 1u);

    // The keyring has been started in the meantime.
    service.secrets.failure.reset();
    signIn("paul");
    restart();
    EXPECT_EQ(app->accounts().size(), 3u);
    EXPECT_EQ(app->account()->id, service.id("paul"));
}

TEST_F(AppState, SignsInUntilTheProgramEndsIfThePersonRefusesAKeyring) {
    await(app->restore());
    ManualClock clock;
    service.secrets.failure = SecretsFailure::Reason::refused;
    signIn("nora");
    EXPECT_TRUE(app->signedIn.value());
    clock.advance(1h);
    EXPECT_NE(app->accountError.value(), QString());
    signIn("hana");
    EXPECT_EQ(app->accounts().size(), 2u);
    EXPECT_EQ(service.secrets.refusals, 1);
    // Another program has created a keyring in the meantime.
    service.secrets.failure.reset();
    clock.advance(5min);
    EXPECT_TRUE(service.secrets.items.contains(item));
}

TEST_F(AppState, ReadsASingleSignInOfAnOldVersion) {
    const auto tokens = service.signIn("nora");
    service.secrets.items[item] = encodeJson(
        TokenResponse{.accessToken = tokens.accessToken, .account = Account{.id = service.id("nora")}});
    restart();
    EXPECT_EQ(app->account()->id, service.id("nora"));
}

TEST_F(AppState, DiscardsAResponseForAPreviousSession) {
    signIn("nora");
    const Session old(*app, *app->account());
    service.server.fault("GET", sessionRoute, {.kind = Fault::held, .times = 1});
    TaskScope scope;
    QString outcome;
    scope.start([&]() -> Task<> {
        try {
            co_await old.read<Account>(AuthEndpoint::me());
            outcome = "answered";
        } catch (const Interrupted&) {
            outcome = "interrupted";
        }
    });
    EVENTUALLY(requests("GET", sessionRoute) >= 2);
    signIn("hana");
    service.server.removeFault("GET", sessionRoute);
    EVENTUALLY(!outcome.isEmpty());
    EXPECT_EQ(outcome, "interrupted");
    EXPECT_FALSE(old.token());
}

TEST_F(AppState, CompletesAChangeAfterItsPageHasClosed) {
    signIn("nora");
    const auto rename = [session = Session(*app, *app->account())](const QString& name) {
        return session.perform(APIRequest("/users/me", HTTPMethod::patch).json({{"display_name", name}}));
    };
    {
        TaskScope page;
        page.start(rename("Nora Berg"));
        const auto mistake = page.start(rename("Nobody"));
        runReadyTasks();
        mistake.cancel();
    }
    EVENTUALLY(service.world.accounts.find(service.id("nora"))->name == "Nora Berg");
    EXPECT_EQ(requests("PATCH", "/api/v1/users/me"), 1u);
}

TEST_F(AppState, ASwitchWaitsForPendingChanges) {
    signIn("hana");
    const auto hana = *app->account();
    signIn("nora");
    const QByteArray route = "/api/v1/users/me";
    service.server.fault("PATCH", route, {.kind = Fault::held});
    {
        TaskScope page;
        page.start(app->session().perform(
            APIRequest("/users/me", HTTPMethod::patch).json({{"display_name", "Nora Berg"}})));
        EVENTUALLY(requests("PATCH", route) == 1);
    }
    TaskScope scope;
    const auto known = requests("GET", sessionRoute);
    const auto switching = scope.start(app->switchAccount(hana));
    EVENTUALLY(requests("GET", sessionRoute) == known + 1);
    QTest::qWait(200);
    EXPECT_TRUE(switching);
    service.server.removeFault("PATCH", route);
    EVENTUALLY(!switching);
    EXPECT_EQ(app->account()->id, hana.id);
    EXPECT_EQ(service.world.accounts.find(service.id("nora"))->name, "Nora Berg");
}

TEST_F(AppState, OnlyTheEndOfASessionWaitsForUploads) {
    auto& work = app->session().get<PendingWork>();
    auto upload = work.begin(PendingWork::Kind::upload);
    TaskScope scope;
    const auto reading = scope.start(work.changesEnded());
    const auto ending = scope.start(work.ended());
    runReadyTasks();
    EXPECT_FALSE(reading);
    EXPECT_TRUE(ending);
    upload.reset();
    runReadyTasks();
    EXPECT_FALSE(ending);
}

TEST_F(AppState, ADelayedSignOutAppliesToTheOriginalAccount) {
    signIn("nora");
    const QByteArray route = "/api/v1/users/me";
    service.server.fault("PATCH", route, {.kind = Fault::held});
    TaskScope page;
    page.start(app->session().perform(
        APIRequest("/users/me", HTTPMethod::patch).json({{"display_name", "Nora Berg"}})));
    EVENTUALLY(requests("PATCH", route) == 1);
    app->startSignOut();
    signIn("hana");
    EXPECT_EQ(app->accounts().size(), 2u);
    service.server.removeFault("PATCH", route);
    EVENTUALLY(app->accounts().size() == 1);
    EXPECT_EQ(app->account()->id, service.id("hana"));
}

TEST_F(AppState, ReportsAChangeThatFailsAfterItsPageHasClosed) {
    signIn("nora");
    const QByteArray route = "/api/v1/users/me";
    service.server.fault("PATCH", route, {.kind = Fault::refused, .status = 500});
    auto& notices = FailureNotices::shared();
    for (const bool closes : {false, true}) {
        TaskScope page;
        const auto change = page.start([session = app->session()]() -> Task<> {
            const auto request =
                APIRequest("/users/me", HTTPMethod::patch).json({{"display_name", "Nora Berg"}});
            try {
                co_await session.perform(request);
            } catch (const std::exception&) {
                // An open page shows the error itself.
            }
        });
        runReadyTasks();
        if (closes)
            page.abandonAll();
        EVENTUALLY(!change && requests("PATCH", route) == (closes ? 2 : 1));
        EVENTUALLY((notices.current != 0) == closes);
    }
    EXPECT_EQ(notices.text.value(), "On a page you’ve closed: Broken for a test.");
    notices.dismiss();
}

TEST_F(AppState, CancelsPendingRequestsWhenTheProgramEnds) {
    signIn("nora");
    service.server.fault("GET", sessionRoute, {.kind = Fault::held, .times = 1});
    TaskScope scope;
    const auto request = scope.start([session = Session(*app, *app->account())]() -> Task<> {
        co_await session.read<Account>(AuthEndpoint::me());
        ADD_FAILURE();
    });
    EVENTUALLY(requests("GET", sessionRoute) >= 2);
    app.reset();
    EXPECT_FALSE(request.isRunning());
}

TEST_F(AppState, DiscardsARenewalForAPreviousSession) {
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

TEST_F(AppState, ChangesProfileAndPassword) {
    signIn("nora");
    const auto id = app->account()->id;
    await(app->updateProfile(id, {.name = "Nora V.", .username = "@nora.v"}));
    EXPECT_EQ(app->account()->displayName, "Nora V.");
    EXPECT_EQ(app->account()->username, "nora.v");
    EXPECT_THROW(await(app->updateProfile(id, {.name = "  "})), NetworkError);

    const auto session = app->sessionID.value();
    EXPECT_THROW(await(app->updatePassword(id, "", "short")), NetworkError);
    await(app->updatePassword(id, "", "long enough"));
    EXPECT_NE(app->sessionID.value(), session);
    EXPECT_FALSE(app->busy.value());
}

TEST_F(AppState, ChecksThatAPublicProfileBelongsToTheAccount) {
    signIn("nora");
    const auto nora = *app->account();
    const auto& session = app->session();
    EXPECT_EQ(await(publicProfilePreview(session, nora)).user.id, nora.id);
    EXPECT_EQ(service.server.requests("GET", "/api/v1/users/public/{username}").at(0).header("authorization"),
              QByteArray());

    using enum NetworkError::Kind;
    const struct {
        Account account;
        NetworkError::Kind failure;
    } cases[] = {{{.id = nora.id, .username = "@nora"}, unavailable},
                 {{.id = nora.id}, unavailable},
                 {{.id = "another", .username = "nora"}, invalidResponse}};
    for (const auto& [account, failure] : cases) {
        try {
            await(publicProfilePreview(session, account));
            ADD_FAILURE();
        } catch (const NetworkError& error) {
            EXPECT_EQ(error, NetworkError(failure));
        }
    }
}
