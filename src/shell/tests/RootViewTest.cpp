#include "AppStateViewModel.h"
#include "Awaiting.h"
#include "OpenedAddresses.h"
#include "SecretsFailure.h"
#include "ShareExport.h"
#include "SharePackage.h"
#include "TestService.h"
#include "ViewTest.h"

namespace {

/// A base class, so that it is deleted after the view.
struct Program {
    TestService service;
    AppStateViewModel app;
};

class RootView : protected Program, public ViewTest {
protected:
    RootView() {
        showFile(QUrl("qrc:/qt/qml/Vyn/RootView.qml"),
                 {{"model", QVariant::fromValue(&app)}, {"focus", true}, {"width", 700}, {"height", 550}});
    }
};

} // namespace

TEST_F(RootView, ShowsTheCurrentSession) {
    EXPECT_TRUE(named("Loading"));
    await(app.restore());
    EVENTUALLY(named("Scan to log in"));
    press(Qt::Key_Tab);
    EXPECT_EQ(focusName(), "Other options");

    for (const QString name : {"nora", "hana"}) {
        press(Qt::Key_Return);
        type(name + "@example.com");
        press(Qt::Key_Return);
        EVENTUALLY(focusName() == "Six-digit code");
        type(service.code(name + "@example.com"));
        press(Qt::Key_Return);
        EVENTUALLY(app.account() && app.account()->username == name && named("Account"));
        // The focused view was deleted, so the new one gets the focus.
        EVENTUALLY(focusName() == "Chats");
        press(Qt::Key_K, Qt::ControlModifier);
        EVENTUALLY(focusName() == "Search chats and messages");
        if (name == "nora") {
            click(named("Account"));
            EVENTUALLY(named("Accounts"));
            click(named("Accounts"));
            EVENTUALLY(named("Add another account"));
            click(named("Add another account"));
            EVENTUALLY(focusName() == "Other options");
        }
    }
    click(named("Account"));
    EVENTUALLY(named("Profile"));
    click(named("Profile"));
    EVENTUALLY(named("Account Security"));
    picture();
    click(named("Account Security"));
    // The page slides in. It is enabled when it has been loaded and covers the previous one.
    EVENTUALLY(named("Sign-in methods") && named("Sign out")->isEnabled() && !named("View Public Profile"));
    picture();
    click(named("Sign out"));
    EVENTUALLY(named("Sign out of Hana?"));
    press(Qt::Key_Tab);
    press(Qt::Key_Return);
    EVENTUALLY(named("Choose an account"));
}

TEST_F(RootView, AsksForTheChatOfAnEarlierShareAfterTheSignIn) {
    await(app.restore());
    const auto shared = stageShare({.text = "Look"}, SharePackage::container());
    Q_EMIT OpenedAddresses::shared().opened(SharePackage::link(shared));
    await(app.requestCode("nora@example.com"));
    await(app.verify("nora@example.com", service.code("nora@example.com")));
    EVENTUALLY(named("Share to Vyn OS") && focusName() == "Search chats");
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Share to Vyn OS"));
}

TEST_F(RootView, ReadsTheSignInsOnceThePasswordStoreIsUnlocked) {
    await(app.requestCode("nora@example.com"));
    await(app.verify("nora@example.com", service.code("nora@example.com")));
    AppStateViewModel next;
    showFile(QUrl("qrc:/qt/qml/Vyn/RootView.qml"),
             {{"model", QVariant::fromValue(&next)}, {"focus", true}, {"width", 700}, {"height", 550}});
    service.secrets.failure = SecretsFailure::Reason::locked;
    await(next.restore());
    EVENTUALLY(named("Try again"));
    click(named("Try again"));
    EVENTUALLY(named("Try again") && !next.restoring);
    service.secrets.failure.reset();
    click(named("Try again"));
    EVENTUALLY(next.signedIn && named("Account"));
    show("Item {}");
}
