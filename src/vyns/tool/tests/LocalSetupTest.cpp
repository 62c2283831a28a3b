#include "LocalSetup.h"

#include "Files.h"
#include "NodeSite.h"
#include "SignedInUser.h"
#include "TestTool.h"
#include "ViewTest.h"

#include <gmock/gmock.h>

namespace {

class LocalSetupTest : public ViewTest {
protected:
    LocalSetupTest() {
        NodeSite::current() = {.host = nora.service.server.host()};
        tool.runScript("logout", "");
    }

    void showSetup() {
        show("Item { id: page; required property LocalSetup setup; width: 320; height: 100;"
             "LocalSetupView { width: 320; setup: page.setup } }",
             {{"setup", QVariant::fromValue(setup.get())}});
    }
    void click(const QString& button) {
        EVENTUALLY(named(button));
        ViewTest::click(named(button));
    }
    QString account() const { return nora.session().account.id; }
    int signIns() const { return int(tool.calls().filter(" login ").size()); }

    SignedInUser nora;
    TestTool tool;
    const std::shared_ptr<LocalSetup> setup = makeSharedDeletedLater<LocalSetup>(tool.cli, nora.session());
};

} // namespace

TEST_F(LocalSetupTest, LeadsThroughTheSignIn) {
    tool.runScript("login", "exit 1");
    showSetup();
    click("Sign in to Vyn CLI…");
    EVENTUALLY(named("Sign in with the same account you use in Vyn OS."));

    tool.runScript("login", "while [ ! -e \"$folder/done\" ]; do sleep 0.05; done");
    click("Sign in to Vyn CLI…");
    EVENTUALLY(named("Waiting for sign-in…"));
    EXPECT_FALSE(named("Sign in with the same account you use in Vyn OS."));
    // Other calls don't start a second sign-in.
    setup->signIn();
    setup->check();
    tool.signIn(account());
    Files::write(tool.cli.home + "/bin/done", "");
    EVENTUALLY(setup->stage == LocalSetup::Ready);
    EXPECT_EQ(signIns(), 2);
    EXPECT_EQ(setup->error, "");
}

TEST_F(LocalSetupTest, ShowsThatAnInstallationHasFailed) {
    Files::remove(tool.cli.home + "/bin/vyn");
    showSetup();
    click("Install Vyn CLI");
    EVENTUALLY(named("Couldn’t install Vyn CLI. Try again."));
    EXPECT_TRUE(named("Install Vyn CLI"));
}

TEST_F(LocalSetupTest, ChecksAgainAfterACancellation) {
    tool.runScript("login", "while :; do sleep 0.05; done");
    showSetup();
    click("Sign in to Vyn CLI…");
    click("Stop");
    EVENTUALLY(named("Sign in to Vyn CLI…"));
    EXPECT_EQ(setup->error, "");
    EVENTUALLY(tool.calls().filter("logout").size() == 1);

    tool.signIn(account());
    setup->check();
    EVENTUALLY(setup->stage == LocalSetup::Ready);
    setup->cancel();
    EXPECT_EQ(setup->stage, LocalSetup::Checking);
    EVENTUALLY(setup->stage == LocalSetup::Ready);
}

TEST_F(LocalSetupTest, DoesNothingAfterSigningOut) {
    await(nora.app.signOut());
    setup->check();
    setup->signIn();
    EXPECT_EQ(setup->stage, LocalSetup::Checking);
    EXPECT_EQ(tool.calls(), QStringList());
}
