#include "ChatEvents.h"
#include "ChatStore.h"
#include "SignedInUser.h"
#include "TestChats.h"
#include "TestTool.h"
#include "ViewTest.h"
#include "VynComputer.h"
#include "VynCreation.h"

#include <QAccessible>

namespace {

struct Home {
    ManualClock clock;
    SignedInUser nora;
    TestTool tool;
    const service::Account& quill = nora.service.agent("Quill", "nora");
    const VynIdentity vyn{
        .id = *quill.assistant, .chat = nora.service.direct("nora", "quill"), .agent = quill.id};
    VynComputer& computer = *nora.session().get<VynCreation>().computer(vyn);
    TaskScope listening;
};

class ComputerViewsTest : protected Home, public ViewTest {
protected:
    ~ComputerViewsTest() override { show("Item {}"); }

    void runOn(const QString& machine) {
        nora.service.world.accounts.edit(quill.id).computer = {
            .client = "client",
            .machine = machine,
            .host = "studio",
            .workspace = "quill",
            .engines = {{.id = "vyn"}, {.id = "codex"}, {.id = "claude_code", .auth = "sign_in_required"}}};
    }
    void listen() {
        auto& events = nora.session().get<ChatEvents>();
        listening.start(events.listen());
        EVENTUALLY(events.isOpen());
    }
    void open() {
        computer.check();
        show(R"(
            Item {
                id: page
                required property VynComputer computer
                width: 360
                height: 400
                VynComputerCard { x: 16; y: 16; width: 328; computer: page.computer }
            })",
             {{"computer", QVariant::fromValue(&computer)}});
    }
    void choose(const QString& text) {
        ASSERT_TRUE(shows(text)) << text.toStdString();
        // Draw once, so that the item is at its final position.
        picture();
        click(named(text));
    }
    bool shows(const QString& text) {
        return waitUntil([&] { return named(text); });
    }
};

} // namespace

TEST_F(ComputerViewsTest, ShowsAPersonsComputerWithItsEngines) {
    runOn(service::newId());
    open();
    EXPECT_TRUE(shows("Status unavailable")) << "the status is unknown without the realtime channel";
    EXPECT_TRUE(shows("Local computer"));
    listen();
    computer.check();
    ASSERT_TRUE(shows("Connected"));
    EXPECT_TRUE(named("studio"));
    ASSERT_TRUE(named("Claude Code"));
    EXPECT_FALSE(named("Claude Code")->isEnabled());
    const auto isInUse = [this](const char* engine) {
        return std::ranges::any_of(named(engine)->childItems(), [](QQuickItem* part) {
            const auto* const spoken = QAccessible::queryAccessibleInterface(part);
            return part->isVisible() && spoken && spoken->role() == QAccessible::RadioButton;
        });
    };
    EXPECT_FALSE(isInUse("Codex"));
    choose("Codex");
    EVENTUALLY(quill.computer->engine == "codex");
    EVENTUALLY(isInUse("Codex"));
    EVENTUALLY(named("Vyn runtime") && named("Check again"));

    // The computer goes offline during the next change.
    nora.service.world.places.add({.id = quill.id, .away = true});
    choose("Vyn runtime");
    EXPECT_TRUE(shows("Couldn’t confirm the change. Check again.") || shows("Offline"));
    EXPECT_TRUE(shows("Offline"));
    EXPECT_FALSE(named("Reconnect")) << "only this computer can be reconnected";
}

TEST_F(ComputerViewsTest, ReconnectsThisComputer) {
    runOn(tool.machine);
    nora.service.world.places.add({.id = quill.id, .away = true});
    listen();
    open();
    EXPECT_TRUE(shows("Offline"));
    EXPECT_TRUE(named("This computer"));
    choose("Reconnect");
    EXPECT_TRUE(shows("Couldn’t reconnect")) << "the agent has no workspace on this computer";
    EXPECT_TRUE(shows("Sign in to Vyn CLI…"));
    nora.service.world.places.add({.id = quill.id});
    choose("Reconnect");
    EXPECT_TRUE(shows("Connected"));
}

TEST_F(ComputerViewsTest, OffersTheNextStepForAnAgentWithoutAComputer) {
    open();
    ASSERT_TRUE(shows("Sign in to Vyn CLI…"));
    picture();
    EXPECT_EQ(named("Sign in to Vyn CLI…")->mapToScene({}).y(), 16 + 14) << "the button is inside its card";
    tool.signIn(nora.service.id("nora"));
    computer.read_localSetup()->check();
    ASSERT_TRUE(shows("Set up on this computer"));
    choose("Set up on this computer");
    ASSERT_TRUE(shows("Couldn’t finish setup on this computer."));
    EXPECT_TRUE(named("Retry"));

    auto place = nora.service.world.placeOf(quill.id);
    place.setup = "failed";
    nora.service.world.places.add(place);
    computer.check();
    EXPECT_TRUE(shows("Set up again"));
}

TEST_F(ComputerViewsTest, ShowsTheProgressOfTheSetupInANewChat) {
    nora.service.runtimes.setupTime = 1ms;
    auto& store = nora.session().get<ChatStore>();
    store.select(await(nora.session().get<VynCreation>().create("Ledger", false)));
    show(chatView(600), {{"store", QVariant::fromValue(&store)},
                         {"conversation", QVariant::fromValue(store.active.value())}});
    EXPECT_TRUE(shows("Setting up…"));
    EVENTUALLY((clock.advance(100ms), named("Typing")));
    EXPECT_FALSE(named("Setting up…"));
    EXPECT_FALSE(named("No messages yet"));
    nora.service.say(store.active->id(), "ledger", "Hi");
    await(store.active->historySync.load({}));
    EXPECT_TRUE(shows("Hi"));
    EXPECT_FALSE(named("Typing"));
}
