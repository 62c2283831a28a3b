#include "ChatJumps.h"
#include "ChatStore.h"
#include "Inbox.h"
#include "SignedInUser.h"
#include "TranscriptState.h"
#include "ViewTest.h"

namespace {

class JumpControlsTest : protected SignedInUser, public ViewTest {
protected:
    JumpControlsTest() {
        auto& store = session().get<ChatStore>();
        const auto id = service.direct("nora", "hana");
        await(store.inbox.load({}));
        chat = store.conversation(*store.inbox.row(id));
        timeline.conversation = chat.get();
        chat->get<ChatJumps>().mentionTrail = MentionTrail{{{"m1", 1}, {"m2", 2}}};
    }
    ~JumpControlsTest() override { show("Item {}"); }

    void open(bool ownWindow) {
        show(R"(Item {
                    id: screen
                    property Conversation conversation
                    property TranscriptState timeline
                    property bool ownWindow
                    width: 300
                    height: 300
                    JumpControls { y: 200; conversation: screen.conversation; timeline: screen.timeline; ownWindow: screen.ownWindow }
                })",
             {{"conversation", QVariant::fromValue(chat.get())},
              {"timeline", QVariant::fromValue(&timeline)},
              {"ownWindow", ownWindow}});
    }

    std::shared_ptr<Conversation> chat;
    TranscriptState timeline;
};

} // namespace

TEST_F(JumpControlsTest, LeadToUnvisitedMentions) {
    open(false);
    click(named("Next mention (2 left)"));
    EXPECT_EQ(timeline.jumpTarget.value(), "m1");
    chat->get<ChatJumps>().visited("m1");
    click(named("Next mention (1 left)"), Qt::RightButton);
    EVENTUALLY(named("Dismiss mentions"));
    click(named("Dismiss mentions"));
    EXPECT_EQ(chat->get<ChatJumps>().mentionTrail.value(), MentionTrail());
    EVENTUALLY(!named(QRegularExpression("Next mention")));
}

TEST_F(JumpControlsTest, ShowMentionsOnlyInTheMainWindow) {
    open(true);
    EXPECT_FALSE(named(QRegularExpression("Next mention")));
}
