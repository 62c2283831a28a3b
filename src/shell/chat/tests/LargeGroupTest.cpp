#include "ChatStore.h"
#include "SampleWorld.h"
#include "SignedInUser.h"
#include "TestChats.h"
#include "ViewTest.h"

#include <algorithm>

namespace {

/// A group with very many members, photos and reactions.
class LargeGroupTest : public ViewTest {
protected:
    LargeGroupTest() {
        const auto group = std::ranges::find_if(elis.service.world.chats, [](const auto& entry) {
            return entry.second.title == u"Harbour festival";
        });
        conversation = loadedChat(elis.session(), group->first);
        show(chatView(600), {{"store", QVariant::fromValue(&elis.session().get<ChatStore>())},
                             {"conversation", QVariant::fromValue(conversation.get())}});
    }
    ~LargeGroupTest() override { show("Item {}"); }

    SignedInUser elis{"elis", [](Service& service) { service::populate(service); }};
    std::shared_ptr<Conversation> conversation;
};

} // namespace

TEST_F(LargeGroupTest, ShowsManyPicturesReactionsAndNames) {
    EVENTUALLY(named("Maya, are you bringing the tent?"));
    type("@");
    EVENTUALLY(named("@nora"));
    press(Qt::Key_Backspace);

    named("Messages")->setProperty("reducedMotion", true);
    named("Messages")->forceActiveFocus();
    EVENTUALLY((press(Qt::Key_PageUp), named("Expand 60")));
    click(named("Expand 60"));
    // Only the photos near the visible part are created.
    EVENTUALLY((press(Qt::Key_PageDown), named("Open image 60 of 60")));
    picture();
    EVENTUALLY((press(Qt::Key_PageUp), named(QRegularExpression("120"))));
}
