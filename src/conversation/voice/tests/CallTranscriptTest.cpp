#include "CallTranscriptModel.h"

#include "ChatHistory.h"
#include "HistorySync.h"
#include "SignedInUser.h"
#include "TestChats.h"
#include "ViewTest.h"

/// The sheet may be closed immediately.
TEST(CallTranscriptTest, ARequestedLoadContinuesWithoutTheModel) {
    SignedInUser nora;
    const auto hana = nora.service.direct("nora", "hana");
    QStringList ids;
    for (int number = 0; number < 600; ++number)
        ids += nora.service.say(hana, "hana", QString::number(number));
    const auto conversation = loadedChat(nora.session(), hana);
    TranscriptState timeline;
    timeline.conversation = conversation.get();
    await(timeline.open(
        {.savedPosition = []() -> Task<std::optional<ReadingPosition>> { co_return std::nullopt; },
         .read = [] {}}));
    timeline.jumpTarget = ids[200];
    TaskScope scope;
    const auto jump = scope.start(timeline.jump());
    EVENTUALLY(timeline.passage.value());

    auto model = std::make_unique<CallTranscriptModel>();
    model->conversation = conversation.get();
    model->timeline = &timeline;
    model->session = "s";
    model->componentComplete();
    const auto held = timeline.rows().size();
    model->loadEarlier();
    model.reset();
    EVENTUALLY(timeline.rows().size() > held);
}

class CallTranscriptViewTest : public ViewTest {
protected:
    ~CallTranscriptViewTest() override { show("Item {}"); }

    SignedInUser nora;
};

TEST_F(CallTranscriptViewTest, ShowsAtTheTopThatTheBeginningIsMissing) {
    const auto hana = nora.service.direct("nora", "hana");
    for (int number = 0; number < 120; ++number)
        nora.service.chats.post(*nora.service.world.chats.find(hana),
                                {.author = nora.service.id("hana"),
                                 .content = {{"content_type", "voice_transcript"},
                                             {"session_id", "call"},
                                             {"fragment", QJsonObject{{"speaker", "user"},
                                                                      {"delta", QStringLiteral("Line")},
                                                                      {"start_ms", number * 5000}}}}});
    const auto conversation = loadedChat(nora.session(), hana);
    show(R"(Item {
                id: page
                required property Conversation conversation
                width: 600; height: 600
                TranscriptState { id: line; conversation: page.conversation }
                CallTranscriptSheet {
                    conversation: page.conversation; timeline: line; session: "call"
                    Component.onCompleted: Qt.callLater(open)
                }
            })",
         {{"conversation", QVariant::fromValue(conversation.get())}});
    EVENTUALLY(named("Load earlier messages"));
    // The first line is fully visible below the title.
    const auto* const done = named("Done");
    const auto line = done->mapToScene({0, done->height()}).y() + 16;
    EVENTUALLY(named("Load earlier messages")->mapToScene({}).y() > line);

    // The arrow keys move from line to line.
    press(Qt::Key_Tab);
    const auto* const first = focused();
    EXPECT_EQ(focusName(), "You: Line");
    press(Qt::Key_Down);
    EXPECT_EQ(focusName(), "You: Line");
    EXPECT_NE(focused(), first);
    press(Qt::Key_Up);
    EXPECT_EQ(focused(), first);
}
