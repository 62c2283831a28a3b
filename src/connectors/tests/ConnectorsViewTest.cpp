#include "OpenedAddresses.h"
#include "SignedInUser.h"
#include "TestBrowser.h"
#include "TestPrograms.h"
#include "ViewTest.h"

using service::Fault;

namespace {

void connectSome(Service& service) {
    const auto elis = service.id("elis");
    for (const auto* provider : {"gmail", "github"})
        service.world.connections.add({.id = elis + ' ' + provider,
                                       .account = elis,
                                       .provider = provider,
                                       .email = "elis@example.com",
                                       .created = "2026-11-14T09:00:00Z"});
    service.world.connections.add({.id = elis + " google_drive",
                                   .account = elis,
                                   .provider = "google_drive",
                                   .email = "studio@example.com",
                                   .created = "2026-11-14T09:00:00Z",
                                   .missingScopes = {"google_drive.write"}});
}

class ConnectorsViewTest : protected SignedInUser, public ViewTest {
protected:
    ConnectorsViewTest()
        : SignedInUser("elis", connectSome) {
        // `openAddress` opens nothing without an installed program for web addresses.
        TestPrograms::install();
        view = show(R"(
            Rectangle {
                id: page
                required property AppStateViewModel model
                width: 688
                height: 900
                color: Theme.content
                Component.onCompleted: Theme.reducedMotion = true
                ConnectorsView {
                    anchors.fill: parent
                    model: page.model
                }
            })",
                    {{"model", QVariant::fromValue(&app)}});
        EVENTUALLY(named("Gmail"));
    }
    ~ConnectorsViewTest() override { show("Item {}"); }

    void press(const QString& name) {
        ASSERT_TRUE(waitUntil([&] { return named(name) && named(name)->isEnabled(); })) << name.toStdString();
        picture();
        click(named(name));
    }
    using ViewTest::press;
    /// Opens the address that the provider's page leads back to when the user has decided.
    void answer(bool allowed) {
        EVENTUALLY(!browser.shown.isEmpty());
        const auto state = browser.shown.query().section('=', 1);
        browser.shown = QUrl();
        if (allowed)
            service.world.connections.add({.id = service.id("elis") + " notion",
                                           .account = service.id("elis"),
                                           .provider = "notion",
                                           .created = "2026-11-14T09:00:00Z"});
        Q_EMIT OpenedAddresses::shared().opened(
            QStringLiteral("vynos://integration-callback?provider=notion&state=%1&success=%2%3")
                .arg(state, allowed ? "true" : "false", allowed ? "&grant_status=complete" : ""));
    }

    TestBrowser browser;
    QQuickItem* view = nullptr;
};

} // namespace

TEST_F(ConnectorsViewTest, FindsConnectors) {
    EXPECT_TRUE(named("Connected") && named("Available"));
    press("Search connectors");
    type("studio");
    EXPECT_TRUE(named("Google Drive"));
    EXPECT_FALSE(named("Gmail") || named("Available"));
    type("x");
    EXPECT_TRUE(named("No results for “studiox”"));
    press(Qt::Key_Escape);
    EXPECT_TRUE(named("Gmail"));
    press("Search connectors");
    type("linear");
    press(Qt::Key_Return);
    EVENTUALLY(named("About this connector"));
    EXPECT_TRUE(named("Read and write"));
    press(Qt::Key_BracketLeft, Qt::ControlModifier);
    EVENTUALLY(!named("About this connector"));
}

TEST_F(ConnectorsViewTest, SignsInWithTheBrowser) {
    press("Notion");
    press("Connect");
    EVENTUALLY(!browser.shown.isEmpty());
    const auto old = browser.shown;
    // The user has closed the page in the browser.
    press("Cancel");
    EVENTUALLY(named("Connect") && named("Connect")->isEnabled());
    EXPECT_FALSE(named("Retry"));

    browser.shown = QUrl();
    press("Connect");
    answer(false);
    EVENTUALLY(named("Couldn’t confirm the connection to Notion. Try again."));
    press("Connect");
    EVENTUALLY(!browser.shown.isEmpty());
    Q_EMIT OpenedAddresses::shared().opened(
        "vynos://integration-callback?provider=notion&success=true&grant_status=complete&state=" +
        old.query().section('=', 1));
    runReadyTasks();
    EXPECT_TRUE(named("Cancel")) << "The response of an old page must be ignored.";
    answer(true);
    EVENTUALLY(named("Connection") && !named("Connect"));
    EXPECT_FALSE(named("Retry"));
}

TEST_F(ConnectorsViewTest, ShowsASignInThatIsCompletedAfterCancelling) {
    press("Notion");
    press("Connect");
    EVENTUALLY(!browser.shown.isEmpty());
    press("Cancel");
    EVENTUALLY(named("Connect") && named("Connect")->isEnabled());
    answer(true);
    EVENTUALLY(named("Connection") && !named("Connect"));
}

TEST_F(ConnectorsViewTest, DisconnectsAfterConfirmation) {
    press("Google Drive");
    EVENTUALLY(named("Limited access") && named("Reconnect"));
    press("Disconnect…");
    EVENTUALLY(named("Disconnect Google Drive?"));
    press(Qt::Key_Tab);
    service.server.fault("GET", "/api/v1/integrations", {.kind = Fault::refused, .status = 503});
    press(Qt::Key_Return);
    // The connector is disconnected, although the list couldn't be loaded again.
    EVENTUALLY(named("Retry") && named("Connect"));
    EXPECT_FALSE(service.world.connections.find(service.id("elis") + " google_drive"));
    service.server.removeFault("GET", "/api/v1/integrations");
    press("Retry");
    EVENTUALLY(!named("Retry"));

    // For Gmail, only the response is lost. For GitHub, the page closes, but the request still ends.
    service.server.fault("DELETE", "/api/v1/integrations/{provider}",
                         {.kind = Fault::handledThenCut, .times = 1});
    for (const auto* name : {"Gmail", "GitHub"}) {
        press("Back to Connectors");
        press(name);
        press("Disconnect…");
        EVENTUALLY(named(QStringLiteral("Disconnect %1?").arg(name)));
        press(Qt::Key_Tab);
        press(Qt::Key_Return);
        if (name == QStringLiteral("Gmail"))
            EVENTUALLY(named("Connect") && !named("Retry"));
    }
    show("Item {}");
    EVENTUALLY(!service.world.connections.find(service.id("elis") + " github"));
}
