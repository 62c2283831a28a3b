#include "ChatHistory.h"
#include "ChatStore.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "SampleWorld.h"
#include "SavedMessages.h"
#include "SavesListModel.h"
#include "SignedInUser.h"
#include "TestPrograms.h"
#include "TimeZoneOverride.h"
#include "ViewTest.h"

#include <QRegularExpression>

namespace {

/// Elis saves some messages of the sample chats.
class SavesListTest : public ViewTest {
protected:
    SavesListTest() {
        store.attachWindow();
        EVENTUALLY(store.inbox.loaded);
    }
    ~SavesListTest() override { show("Item {}"); }

    /// Saves the last messages of the chat, either with files or without.
    void keep(const QString& title, size_t count, bool files) {
        keepThose(title, count, [files](const ChatMessage& message) {
            return message.content.attachments().empty() != files && message.content.text != u"";
        });
    }
    void keepThose(const QString& title, size_t count, const std::function<bool(const ChatMessage&)>& fits) {
        const auto row = std::ranges::find(store.inbox.chats.value(), title, &Chat::title);
        ASSERT_NE(row, store.inbox.chats.value().end());
        store.select(*row);
        const auto conversation = store.retainedConversation(row->conversationId);
        await(conversation->historySync.load({}));
        std::vector<ChatMessage> messages;
        for (const auto& message : conversation->history.rows())
            if (fits(*message) && messages.size() < count)
                messages.push_back(*message);
        ASSERT_EQ(messages.size(), count);
        const auto before = saves().items.value().size();
        saves().save(messages, conversation);
        EVENTUALLY(saves().items.value().size() == before + count);
    }
    SavedMessages& saves() const { return store.session.get<SavedMessages>(); }
    void open(bool dark = false) {
        show(R"(SavesContent {
                    focus: true
                    property bool dark: false
                    width: 780
                    height: 550
                    Component.onCompleted: Theme.mode = dark ? Theme.Dark : Theme.Light
                    Rectangle { z: -1; anchors.fill: parent; color: Theme.content }
                })",
             {{"store", QVariant::fromValue(&store)}, {"dark", dark}});
        picture();
    }

    SignedInUser elis{"elis", [](Service& service) { service::populate(service); }};
    ChatStore& store = elis.session().get<ChatStore>();
};

} // namespace

TEST_F(SavesListTest, ShowsTheSelectedMessages) {
    open();
    EXPECT_TRUE(named("No saved messages"));
    save("saves-empty");
    keep("Tomás Rey", 2, false);
    keep("Maya Lindqvist", 1, true);
    EXPECT_FALSE(named("No saved messages"));
    save("saves");
    open(true);
    press(Qt::Key_Down, Qt::ShiftModifier);
    save("saves-dark");
    press(Qt::Key_A, Qt::ControlModifier);

    click(named("Delete from Saves"));
    EVENTUALLY(named("Delete from Saves?"));
    save("saves-delete");
    click(named("Delete"));
    EVENTUALLY(saves().items.value().empty());
    EVENTUALLY(named("No saved messages"));
}

TEST_F(SavesListTest, TheArrowKeysContinueWhereAMessageWasDeleted) {
    keep("Tomás Rey", 2, false);
    keep("Maya Lindqvist", 1, true);
    open();
    const auto reached = [this] {
        return focusName() == "Saved messages" ? focused()->property("reached") : -1;
    };
    press(Qt::Key_Down);
    EVENTUALLY(reached() == 1);
    named("Delete from Saves")->forceActiveFocus(Qt::TabFocusReason);
    press(Qt::Key_Return);
    EVENTUALLY(named("Delete"));
    named("Delete")->forceActiveFocus(Qt::TabFocusReason);
    press(Qt::Key_Return);
    EVENTUALLY(saves().items.value().size() == 2);
    EVENTUALLY(reached() == 1);
    EXPECT_TRUE(named("Select a message"));
    press(Qt::Key_Down, Qt::ShiftModifier);
    EVENTUALLY(reached() == 1 && !named("Select a message"));
}

TEST_F(SavesListTest, ShowsTheTextAsItWasWrittenWithCustomEmoji) {
    keepThose("Maya Lindqvist", 1, [](const ChatMessage& message) {
        return message.content.displayText().startsWith("You *whistled* it?");
    });
    open();
    const auto* const words = named(QRegularExpression("^You \\*whistled\\* it\\? [^[]"));
    ASSERT_TRUE(words);
    EXPECT_TRUE(words->isVisible());
}

TEST_F(SavesListTest, MessagesCanBeSearchedAndForwarded) {
    keep("Tomás Rey", 2, false);
    open();
    click(named("Search Saves"));
    type("zzz");
    EVENTUALLY(named("No matches") && named("Select a message"));
    click(named("Clear"));
    EVENTUALLY(!named("No matches"));
    EXPECT_TRUE(named("Select a message")) << "After a search, no message is selected.";
    press(Qt::Key_Down);
    press(Qt::Key_Down);
    EVENTUALLY(!named("Select a message"));

    const auto ines = elis.service.direct("elis", "ines");
    const auto before = elis.service.chats.history(ines).size();
    click(named("Forward"));
    EVENTUALLY(named("Forward from Saves"));
    click(named("Inês Duarte"));
    save("saves-forward");
    press(Qt::Key_Return);
    EVENTUALLY(!named("Forward from Saves"));
    EVENTUALLY(elis.service.chats.history(ines).size() == before + 1);
}

TEST_F(SavesListTest, TimesFollowTheTimeZone) {
    TimeZoneOverride home("UTC");
    keep("Tomás Rey", 1, false);
    SavesListModel list;
    list.store = &store;
    list.componentComplete();
    ASSERT_EQ(list.shown.rowCount(), 1);
    const auto before = list.shown.at(0).time;
    const TimeZoneOverride away("Asia/Tokyo");
    EVENTUALLY(list.shown.at(0).time != before);
}
