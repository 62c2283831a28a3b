#include "LocalSetup.h"
#include "SignedInUser.h"
#include "TestTool.h"
#include "ViewTest.h"
#include "VynComputer.h"
#include "VynCreation.h"

namespace {

/// Nora's agent Quill, and the button that moves it.
struct QuillsHome {
    QuillsHome() { nora.service.runtimes.setupTime = 1ms; }

    ManualClock clock;
    SignedInUser nora;
    TestTool tool;
    const service::Account& quill = nora.service.agent("Quill", "nora");
    VynComputer& computer = *nora.session().get<VynCreation>().computer(
        {.id = *quill.assistant, .chat = nora.service.direct("nora", "quill"), .agent = quill.id});
};

class MoveComputerTest : protected QuillsHome, public ViewTest {
protected:
    ~MoveComputerTest() override { show("Item {}"); }

    void open(VynComputer::State state) {
        computer.check();
        EVENTUALLY(computer.state == state);
        show("Item { id: page; width: 600; height: 500; required property VynComputer computer;"
             "MoveComputerButton { computer: page.computer;"
             "Component.onCompleted: Theme.reducedMotion = true } }",
             {{"computer", QVariant::fromValue(&computer)}});
    }
    void choose(const QString& text) {
        EVENTUALLY(named(text) && named(text)->isEnabled());
        picture();
        click(named(text));
    }
};

} // namespace

TEST_F(MoveComputerTest, MovesToTheCloudAfterAConfirmation) {
    nora.service.world.accounts.edit(quill.id).computer =
        service::Computer{.client = "client", .machine = service::newId(), .workspace = "quill"};
    open(VynComputer::Local);
    choose("Move to Cloud…");
    EVENTUALLY(named("Move to Cloud?"));
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Move to Cloud?"));
    EXPECT_EQ(computer.state, VynComputer::Local);
    choose("Move to Cloud…");
    choose("Move to Cloud");
    EVENTUALLY((clock.advance(100ms), computer.state == VynComputer::Cloud));
    EXPECT_TRUE(named("Move to this computer…"));
}

TEST_F(MoveComputerTest, DeletesCloudFilesOnlyIfThisComputerIsReady) {
    const auto sandbox = nora.service.world.sandboxes.add({.id = service::newId(), .agent = quill.id}).id;
    nora.service.runtimes.bindToCloud(quill, sandbox);
    open(VynComputer::Cloud);
    choose("Move to this computer…");
    EVENTUALLY(named("Sign in to Vyn CLI…"));
    EXPECT_FALSE(named("Move and Delete Cloud Files")->isEnabled());
    tool.signIn(nora.service.id("nora"));
    computer.read_localSetup()->check();
    choose("Move and Delete Cloud Files");
    EVENTUALLY(!tool.calls().filter("agent create").isEmpty());
    // The agent tool refuses. Wait for that, because it needs the clock.
    EVENTUALLY(computer.state == VynComputer::Problem);
}
