#include "Call.h"
#include "TestChats.h"

#include "SignedInUser.h"
#include "ViewTest.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class CallViewTest : protected SignedInUser, public ViewTest {
protected:
    ~CallViewTest() override { show("Item {}"); }

    void open(PeopleCallMode mode, std::optional<QString> caller) {
        const auto id = service.direct("nora", "hana");
        const auto conversation = loadedChat(session(), id);
        call = makeSharedDeletedLater<Call>(
            session(),
            Call::Setup{.conversation = id,
                        .person = *conversation->membership.details->otherPerson(session().account.id),
                        .mode = mode,
                        .caller = std::move(caller)});
        view = show("CallView { width: 280; height: 520; property int ends: 0; onDone: ++ends }",
                    {{"store", QVariant::fromValue(&session().get<ChatStore>())},
                     {"call", QVariant::fromValue(call.get())}});
    }
    /// The names of the visible buttons, from left to right.
    QStringList controls() const {
        QStringList shown;
        for (const auto* name :
             {"Decline", "Audio only", "Answer", "Mute", "Unmute", "Start video", "End call", "Done"})
            if (named(name))
                shown += name;
        return shown;
    }

    std::shared_ptr<Call> call;
    QQuickItem* view = nullptr;
};

} // namespace

TEST_F(CallViewTest, CanAnswerAVideoCallWithoutVideo) {
    open(PeopleCallMode::voice, "phone");
    EXPECT_THAT(controls(), ElementsAre("Decline", "Answer"));
    open(PeopleCallMode::video, "phone");
    EXPECT_THAT(controls(), ElementsAre("Decline", "Audio only", "Answer"));
    click(named("Audio only"));
    EXPECT_THAT(controls(), ElementsAre("Mute", "Start video", "End call"));
    EXPECT_FALSE(call->changingCamera);
}

TEST_F(CallViewTest, TheReturnKeyClosesACallThatHasEnded) {
    open(PeopleCallMode::voice, {});
    call->begin(false);
    click(named("Mute"));
    EXPECT_THAT(controls(), ElementsAre("Unmute", "Start video", "End call"));
    press(Qt::Key_Return);
    EXPECT_EQ(view->property("ends"), 0);
    call->end("No answer", {});
    EXPECT_THAT(controls(), ElementsAre("Done"));
    EXPECT_TRUE(named("No answer"));
    EXPECT_FALSE(named("Call devices"));
    press(Qt::Key_Return);
    EXPECT_EQ(view->property("ends"), 1);
}
