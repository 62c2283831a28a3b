#include "Automations.h"
#include "ChatStore.h"
#include "DateText.h"
#include "SignedInUser.h"
#include "ViewTest.h"

namespace {

/// Opens the pages about the mail, the phone number and the tasks of Nora's agent Atlas.
class VynWorkPagesTest : protected SignedInUser, public ViewTest {
protected:
    VynWorkPagesTest() {
        service.chats.direct(service.id("nora"), atlas);
        service.world.signInMethods.add({.id = service.id("nora"), .phone = "+14155550100"});
        service.world.credits.add(
            {.id = service::newId(), .account = service.id("nora"), .type = "grant", .amount = 1000});
        service::schedule(service, {.id = service::newId(),
                                    .agent = atlas,
                                    .title = "Morning news",
                                    .schedule = "daily:07:30",
                                    .zone = "Europe/Lisbon"});
    }
    ~VynWorkPagesTest() override { show("Item {}"); }

    void open(const QString& page) {
        show("Item { id: root; width: 700; height: 640; required property ChatStore store;"
             "VynInfoPanel { store: root.store;"
             "Component.onCompleted: { Theme.reducedMotion = true; Qt.callLater(open) } } }",
             {{"store", QVariant::fromValue(&session().get<ChatStore>())}});
        choose("Atlas");
        choose(page);
    }
    void choose(const QString& name) {
        EVENTUALLY(named(name) && named(name)->isEnabled());
        picture();
        click(named(name));
    }

    const QString atlas = service.agent("Atlas", "nora").id;
};

} // namespace

TEST_F(VynWorkPagesTest, MailIsTurnedOnReadAndTurnedOff) {
    open("Mail");
    choose("Turn on Mail");
    EVENTUALLY(named("No email"));
    service.world.mails.add({.id = service::newId(),
                             .agent = atlas,
                             .folder = "inbox",
                             .address = "ines@example.com",
                             .to = {"atlas@vyn.example"},
                             .subject = "Tiles",
                             .text = "<b>Blue</b> ones",
                             .created = service.world.stamp()});
    press(Qt::Key_R, Qt::ControlModifier);
    choose("ines@example.com");
    EVENTUALLY(named("<b>Blue</b> ones"));
    choose("ines@example.com");
    EVENTUALLY(named("To atlas@vyn.example"));
    choose("<b>Blue</b> ones");
    press(Qt::Key_Escape);
    EVENTUALLY(!named("To atlas@vyn.example"));
    choose("Settings");
    EVENTUALLY(named("Send and receive email."));
    for (int tabs = 0; tabs < 5 && focusName() != "Mail"; ++tabs)
        press(Qt::Key_Tab);
    press(Qt::Key_Space);
    choose("Turn off");
    EVENTUALLY(!service.world.mailboxes.find(atlas)->enabled);
}

TEST_F(VynWorkPagesTest, BuysUsesAndReleasesANumber) {
    open("Phone number");
    choose("Area code");
    press(Qt::Key_Return);
    choose("Get");
    choose("Get number");
    choose("Call me now");
    choose("Call");
    EVENTUALLY(named("Call requested"));
    choose("Release number");
    choose("Release");
    EVENTUALLY(named("Area code"));
    EXPECT_FALSE(service.world.phoneLines.find(atlas));
}

TEST_F(VynWorkPagesTest, ReschedulesAndPausesATask) {
    open("Scheduled Tasks");
    choose("Change time");
    EVENTUALLY(named("Europe/Lisbon"));
    picture();
    click(named("Change the time"));
    EVENTUALLY(named("Save")->isEnabled());
    choose("Save");
    const auto& task = service.world.automations.begin()->second;
    EVENTUALLY(task.schedule != u"daily:07:30");
    choose("Pause");
    EVENTUALLY(named("Paused") && named("Resume"));
}

TEST_F(VynWorkPagesTest, UpdatesTheNextTimeAfterATaskHasRun) {
    ManualClock clock;
    clock.setDateTime(service.world.now());
    auto& task = service.world.automations.edit(QString(service.world.automations.begin()->first));
    const auto plan = [&](std::chrono::minutes later) {
        task.next = service.world.stamp(later);
        return "Next " + dateText(service.world.now().addSecs(60 * later.count()), "yMMMdjmm");
    };
    const auto first = plan(5min);
    open("Scheduled Tasks");
    EVENTUALLY(named(first));
    const auto second = plan(24h);
    clock.advance(4min);
    EXPECT_TRUE(named(first));
    clock.advance(2min);
    EVENTUALLY(named(second));
    // Delete the view before the clock that it uses.
    show("Item {}");
}
