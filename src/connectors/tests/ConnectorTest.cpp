#include "Connector.h"

#include "ConnectorSignIn.h"
#include "NetworkError.h"
#include "OpenedAddresses.h"
#include "SignedInUser.h"
#include "TestBrowser.h"
#include "TestPrograms.h"

namespace {

Connector connector(const QString& id, const QString& name, bool signsIn = true) {
    return {.provider = {.provider = id, .name = name, .supportsOauth = signsIn, .oauthConfigured = true}};
}

} // namespace

TEST(ConnectorTest, ReportsItsStatus) {
    using Status = Connector::Status;
    auto gmail = connector("gmail", "Gmail");
    EXPECT_EQ(gmail.status(), Status::available);
    gmail.connection = Connector::Connection{.status = "connected",
                                             .accountName = "Anna Berg",
                                             .accountEmail = "",
                                             .missingScopes = QStringList()};
    EXPECT_EQ(gmail.status(), Status::connected);
    EXPECT_TRUE(gmail.matches(" ANNA "));
    EXPECT_TRUE(gmail.matches("mail"));
    EXPECT_FALSE(gmail.matches("Omar"));
    gmail.connection->missingScopes = QStringList{"send"};
    EXPECT_EQ(gmail.status(), Status::limited);
    gmail.connection->status = "revoked";
    EXPECT_EQ(gmail.status(), Status::reconnectRequired);
}

TEST(ConnectorTest, AcceptsOnlyTheConfirmationOfThisSignIn) {
    const Connector::Authorization attempt{.provider = "gmail", .state = "a b"};
    const QString start = "vynos://integration-callback?";
    const std::pair<QString, bool> cases[] = {
        {start + "provider=gmail&state=a%20b&success=true&grant_status=partial&more=1", true},
        {start + "provider=gmail&state=a%20b&success=true", false},
        {start + "provider=gmail&state=a%20b&success=true&grant_status=all", false},
        {start + "provider=gmail&state=a%20b&success=false&grant_status=complete", false},
        {start + "provider=gmail&state=a%20b&state=a%20b&success=true&grant_status=complete", false},
        {start + "provider=gmail&state=other&success=true&grant_status=complete", false},
        {start + "provider=outlook&state=a%20b&success=true&grant_status=complete", false},
        {"vynos://integration-callback/?provider=gmail&state=a%20b&success=true&grant_status=complete",
         false},
        {"https://integration-callback?provider=gmail&state=a%20b&success=true&grant_status=complete", false},
        {"vynos://integration-callback", false},
    };
    for (const auto& [address, accepted] : cases)
        EXPECT_EQ(attempt.accepts(address), accepted) << address.toStdString();
    EXPECT_FALSE(Connector::Authorization{.provider = "gmail"}.accepts(
        start + "provider=gmail&state=&success=true&grant_status=complete"));
}

TEST(ConnectorTest, SignsInWithTheBrowser) {
    // `openAddress` opens nothing without an installed program for web addresses.
    TestPrograms::install();
    TestBrowser browser;
    SignedInUser nora;
    const auto find = [&](const QString& id) {
        const auto all = await(Connector::load(nora.session()));
        return *std::ranges::find(all, id, &Connector::id);
    };
    const auto gmail = find("gmail");
    EXPECT_FALSE(gmail.isConnected());

    TaskScope scope;
    std::optional<QString> failure;
    const auto connect = [&] {
        failure.reset();
        scope.start([&]() -> Task<> {
            try {
                co_await Connector::connect(gmail, nora.session(), signInWithBrowser);
                failure = "";
            } catch (const std::exception& problem) {
                failure = describe(problem);
            }
        });
        browser.shown = QUrl();
        EVENTUALLY(!browser.shown.isEmpty());
        return browser.shown.query().section('=', 1);
    };
    const auto state = connect();
    auto& addresses = OpenedAddresses::shared();
    const QString answer =
        "vynos://integration-callback?provider=gmail&success=%1&grant_status=complete&state=%2";
    // The response of a page that was opened for an earlier attempt.
    Q_EMIT addresses.opened(answer.arg("true", "older"));
    runReadyTasks();
    EXPECT_FALSE(failure);
    Q_EMIT addresses.opened(answer.arg("true", state));
    EVENTUALLY(failure);
    EXPECT_EQ(failure, "");

    Q_EMIT addresses.opened(answer.arg("false", connect()));
    EVENTUALLY(failure);
    EXPECT_EQ(failure, "Couldn’t confirm the connection to Gmail. Try again.");
}

TEST(ConnectorTest, ListsConnectorsThatCanBeUsed) {
    SignedInUser nora;
    QStringList names;
    for (const auto& connector : await(Connector::load(nora.session())))
        names += connector.name();
    // Connectors that need a phone come last.
    EXPECT_EQ(names.front(), "GitHub");
    EXPECT_EQ(names.back(), "Bank accounts");

    nora.service.server.fault(
        "GET", "/api/v1/integrations",
        {.kind = service::Fault::refused,
         .status = 200,
         .body = R"({"integrations":[{"provider":"gmail","user_id":"omar","status":"connected"}]})"});
    EXPECT_THROW(await(Connector::load(nora.session())), NetworkError);
}
