#include "ChatStore.h"
#include "Files.h"
#include "SignedInUser.h"
#include "TestTool.h"
#include "ViewTest.h"
#include "VynCreation.h"

using service::Fault;

namespace {

const QByteArray creationRoute = "/api/v1/me/assistants";

struct Creating {
    SignedInUser nora;
    ChatStore& store = nora.session().get<ChatStore>();
};

class CreateVynViewTest : protected Creating, public ViewTest {
protected:
    ~CreateVynViewTest() override {
        show("Item {}");
        Files::remove(VynCreation::directory(nora.session().account.id));
    }
    void open() {
        auto* const page = show(R"(
            Rectangle {
                id: window
                required property ChatStore store
                width: 600
                height: 500
                color: Theme.content
                Component.onCompleted: Theme.reducedMotion = true
                function begin() { sheet.createObject(window).open() }
                Component { id: sheet; CreateVynView { store: window.store } }
            })",
                                {{"store", QVariant::fromValue(&store)}});
        QMetaObject::invokeMethod(page, "begin");
        EVENTUALLY(focusName() == "Name");
    }
    bool shows(const QString& text) {
        return waitUntil([&] { return named(text); });
    }
};

} // namespace

TEST_F(CreateVynViewTest, MakesAnAgentAndOpensItsChat) {
    open();
    EXPECT_FALSE(named("Create")->isEnabled());
    type("   ");
    EXPECT_FALSE(named("Create")->isEnabled());
    type(QString("a").repeated(101));
    EXPECT_TRUE(shows("Use up to 100 characters."));
    press(Qt::Key_A, Qt::ControlModifier);
    type("Quill");
    nora.service.server.fault("POST", creationRoute, {.kind = Fault::refused, .status = 503, .times = 1});
    press(Qt::Key_Return);
    ASSERT_TRUE(waitUntil([&] { return named("Retry") && named("Retry")->isEnabled(); }));
    EXPECT_FALSE(named("Name")->isEnabled());
    press(Qt::Key_Return);
    EVENTUALLY(store.active.value());
    EXPECT_EQ(store.active->chat.value().title, "Quill");
    EVENTUALLY(!named("Retry"));
}

TEST_F(CreateVynViewTest, RequiresTheAgentToolOnThisComputer) {
    TestTool tool;
    auto& setup = *nora.session().get<VynCreation>().read_localSetup();
    tool.signIn(nora.service.id("nora"));
    setup.check();
    EVENTUALLY(setup.stage == LocalSetup::Ready);
    // Somebody else has signed in to the agent tool in the meantime.
    tool.signIn("somebody");
    open();
    type("Quill");
    ASSERT_TRUE(shows("Sign in to Vyn CLI…"));
    EXPECT_FALSE(named("Create")->isEnabled());
    click(named("Cloud"));
    EXPECT_TRUE(named("Create")->isEnabled());
    EXPECT_FALSE(named("Sign in to Vyn CLI…"));
    click(named("This computer"));
    ASSERT_TRUE(shows("Sign in to Vyn CLI…"));
    tool.signIn(nora.service.id("nora"));
    setup.check();
    EVENTUALLY(named("Create")->isEnabled());
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Create"));
}
