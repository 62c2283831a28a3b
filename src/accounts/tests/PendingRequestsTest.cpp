#include "APIRequest.h"
#include "AppStateTest.h"
#include "AuthEndpoint.h"
#include "FailureNotices.h"
#include "PendingWork.h"

#include <QTest>

using service::Fault;

/// Requests that are still pending when their page closes or their session ends.
using PendingRequestsTest = AppStateTest;

TEST_F(PendingRequestsTest, DiscardsAResponseForAPreviousSession) {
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

TEST_F(PendingRequestsTest, CompletesAChangeAfterItsPageHasClosed) {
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

TEST_F(PendingRequestsTest, ASwitchWaitsForPendingChanges) {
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

TEST_F(PendingRequestsTest, OnlyTheEndOfASessionWaitsForUploads) {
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

TEST_F(PendingRequestsTest, ADelayedSignOutAppliesToTheOriginalAccount) {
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

TEST_F(PendingRequestsTest, ReportsAChangeThatFailsAfterItsPageHasClosed) {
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

TEST_F(PendingRequestsTest, CancelsPendingRequestsWhenTheProgramEnds) {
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
