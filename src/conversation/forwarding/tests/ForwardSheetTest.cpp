#include "ChatHistory.h"
#include "ChatStore.h"
#include "ForwardFormModel.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "MessageActions.h"
#include "RecentForwards.h"
#include "SampleWorld.h"
#include "SignedInUser.h"
#include "TestChats.h"
#include "ViewTest.h"

using service::Fault;

namespace {

const QByteArray forwardRoute = "/api/v1/conversations/{id}/messages/{message}/forward";

/// Elis forwards messages of the sample chats.
class ForwardSheetTest : public ViewTest {
protected:
    ForwardSheetTest() {
        store->attachWindow();
        EVENTUALLY(store->inbox.loaded);
    }
    ~ForwardSheetTest() override { show("Item {}"); }

    void open(const QString& title, bool dark = false) {
        const auto row = std::ranges::find(store->inbox.chats.value(), title, &Chat::title);
        ASSERT_NE(row, store->inbox.chats.value().end());
        store->select(*row);
        conversation = store->retainedConversation(row->conversationId);
        screen = show(chatView(640), {{"store", QVariant::fromValue(store)},
                                      {"conversation", QVariant::fromValue(conversation.get())},
                                      {"dark", dark}});
        EVENTUALLY(!conversation->historySync.initial());
    }
    QStringList last(int count) const {
        QStringList ids;
        const auto& rows = conversation->history.rows();
        for (size_t place = rows.size() - size_t(count); place < rows.size(); ++place)
            ids.append(rows[place]->messageId);
        return ids;
    }
    void forward(const QStringList& messages) {
        QMetaObject::invokeMethod(screen, "open", Q_ARG(QString, "ForwardSheet"),
                                  Q_ARG(QVariant, QVariantMap({{"messages", messages}})));
        EVENTUALLY(named("Search chats"));
        picture();
    }
    size_t count(const QString& chat) { return elis.service.chats.history(chat).size(); }

    SignedInUser elis{"elis", [](Service& service) { service::populate(service); }};
    const QString maya = elis.service.direct("elis", "maya");
    const QString ines = elis.service.direct("elis", "ines");
    ChatStore* store = &elis.restart().get<ChatStore>();
    std::shared_ptr<Conversation> conversation;
    QQuickItem* screen = nullptr;
};

} // namespace

TEST_F(ForwardSheetTest, SendsSeveralMessagesAsOne) {
    store->session.get<RecentForwards>().remember({maya});
    open("Tomás Rey");
    const auto before = count(maya);
    const auto writing = focusName();
    forward(last(2));
    EXPECT_TRUE(named("Forward 2 messages"));
    EVENTUALLY(named("Recent Forwards"));
    click(named("Maya Lindqvist"));
    EVENTUALLY(named("1 selected"));
    save("forward-several");
    press(Qt::Key_Return);
    EVENTUALLY(!named("Search chats"));
    EXPECT_EQ(focusName(), writing);
    ASSERT_EQ(count(maya), before + 1);
    const auto* const arrived = elis.service.chats.history(maya).back();
    EXPECT_EQ(arrived->metadata["chat_history"]["items"].toArray().size(), 2);
    EXPECT_EQ(await(store->session.get<RecentForwards>().ids()), QStringList(maya));
}

TEST_F(ForwardSheetTest, EachSectionHasAHeading) {
    QStringList recent;
    for (const auto* title : {"Tomás Rey", "Launch week"})
        recent += std::ranges::find(store->inbox.chats.value(), QString(title), &Chat::title)->conversationId;
    store->session.get<RecentForwards>().remember(recent);
    open("Inês Duarte");
    forward(last(1));
    EVENTUALLY(named("Recent Forwards") && named("Chats"));
}

TEST_F(ForwardSheetTest, SendsOneByOneAndStaysOpenAfterAFailure) {
    open("Tomás Rey");
    const auto before = count(maya) + count(ines);
    forward(last(2));
    click(named("One by One"));
    type("ines");
    EVENTUALLY(!named("Maya Lindqvist"));
    click(named("Inês Duarte"));
    for (int times = 0; times < 4; ++times)
        press(Qt::Key_Backspace);
    EVENTUALLY(named("Maya Lindqvist"));
    click(named("Maya Lindqvist"));
    EVENTUALLY(named("2 selected"));

    elis.service.server.fault("POST", forwardRoute, {.kind = Fault::refused, .times = 1});
    press(Qt::Key_Return);
    EVENTUALLY(named("Broken for a test."));
    EVENTUALLY(named("Search chats")->isEnabled());
    save("forward-failed");
    EXPECT_EQ(count(maya) + count(ines), before);
    press(Qt::Key_Return);
    EVENTUALLY(!named("Search chats"));
    EXPECT_EQ(count(maya) + count(ines), before + 4);
    EXPECT_EQ(conversation->get<MessageActions>().error.value(), "");
}

TEST_F(ForwardSheetTest, ALostResponseDoesNotForwardTheMessageTwice) {
    open("Tomás Rey");
    for (const bool hasArrived : {true, true, false}) {
        const auto before = count(maya);
        forward(last(1));
        click(named("Maya Lindqvist"));
        EVENTUALLY(named("1 selected"));
        elis.service.server.fault("POST", forwardRoute,
                                  hasArrived ? Fault{.kind = Fault::handledThenCut, .times = 1}
                                             : Fault{.kind = Fault::refused, .status = 502, .times = 1});
        press(Qt::Key_Return);
        // An earlier message with the same text doesn't count as this one.
        EVENTUALLY(hasArrived ? !named("Search chats") : bool(named(QRegularExpression("HTTP 502"))));
        EXPECT_EQ(count(maya), before + hasArrived);
        const auto newest = elis.service.chats.history(maya).back()->sequence;
        EVENTUALLY(store->inbox.row(maya)->latestSequenceId == newest);
    }
}

TEST_F(ForwardSheetTest, DoesNotForwardTwiceIfTheResultCannotBeChecked) {
    open("Tomás Rey");
    const auto before = count(maya);
    forward(last(1));
    click(named("Maya Lindqvist"));
    EVENTUALLY(named("1 selected"));
    auto& server = elis.service.server;
    server.fault("POST", forwardRoute, {.kind = Fault::handledThenCut, .times = 1});
    server.fault("GET", "/api/v1/conversations/{id}/messages/since", {.kind = Fault::refused, .status = 502});
    press(Qt::Key_Return);
    EVENTUALLY(named("The network connection was lost."));
    await(store->inbox.load({}));

    server.removeFault("GET", "/api/v1/conversations/{id}/messages/since");
    press(Qt::Key_Return);
    EVENTUALLY(!named("Search chats"));
    EXPECT_EQ(count(maya), before + 1);
}

TEST_F(ForwardSheetTest, ADeletedMessageIsNotForwarded) {
    open("Tomás Rey");
    forward({"gone"});
    click(named("Maya Lindqvist"));
    EVENTUALLY(named("1 selected"));
    press(Qt::Key_Return);
    EVENTUALLY(named("A selected message is no longer available."));
}

TEST_F(ForwardSheetTest, LimitsWhichChatsCanBeSelected) {
    for (const auto* name : {"Lunch", "Dinner", "Tea"})
        elis.service.group(name, {"elis", "maya"});
    await(store->inbox.load({}));
    ForwardFormModel form;
    form.multiple = true;
    form.store = store;
    const auto row = [&](const QString& chat) { return form.choices.at(form.choices.indexOf(chat)); };
    ASSERT_GT(form.choices.rowCount(), 9);
    EXPECT_EQ(row(maya).section, "") << "There are only sections if there are recent chats.";

    form.combined = true;
    for (int place = 0; place < 10; ++place)
        form.toggle(form.choices.at(place).key);
    EXPECT_EQ(form.selected.value().size(), 9);
    EVENTUALLY(!row(form.choices.at(9).key).available && row(form.choices.at(0).key).available);
    form.combined = false;
    form.toggle(form.choices.at(9).key);
    EXPECT_EQ(form.selected.value().size(), 10);

    form.selected = QStringList{ines};
    form.sent = QStringList{ines};
    EVENTUALLY(row(ines).sent && !form.canForward);
    form.toggle(ines);
    EXPECT_EQ(form.selected.value(), QStringList(ines))
        << "A chat that has received everything can't be deselected.";
    form.search = "  LIND  maya ";
    EVENTUALLY(form.choices.rowCount() == 2 && form.choices.indexOf(maya) >= 0);

    form.multiple = false;
    form.toggle(maya);
    EXPECT_EQ(form.selected.value(), QStringList(maya));
    form.search = "ma";
    EXPECT_EQ(form.selected.value(), QStringList()) << "A search clears the selection, which it could hide.";
}

TEST_F(ForwardSheetTest, LoadsOlderChatsUntilOneMatchesTheSearch) {
    for (int number = 0; number < 110; ++number)
        elis.service.group("Circle " + QString::number(number), {"elis", "maya"});
    await(store->inbox.load({}));
    ForwardFormModel form;
    form.store = store;
    form.search = "hana";
    EVENTUALLY(form.choices.rowCount() == 0 && form.hasOlder);
    // A reload that is already running doesn't end the search.
    TaskScope scope;
    scope.start(store->inbox.load({}));
    runReadyTasks();
    EXPECT_TRUE(store->inbox.loading);
    form.loadOlder();
    EVENTUALLY(form.choices.rowCount() == 1);
}

TEST_F(ForwardSheetTest, OpensForwardedMessagesWithinForwardedMessages) {
    for (const bool dark : {false, true}) {
        open("Tomás Rey", dark);
        EVENTUALLY(named("Launch week"));
        save(dark ? "history-card-dark" : "history-card");
        click(named("Launch week"));
        EVENTUALLY(named("Forwarded messages"));
        save(dark ? "history-opened-dark" : "history-opened");
        // The last message also contains messages that were forwarded as one.
        QMetaObject::invokeMethod(named("Forwarded messages"), "positionViewAtEnd");
        const QRegularExpression within("^Inês Duarte.* Elis Moreau$");
        EVENTUALLY(named(within));
        click(named(within));
        save(dark ? "history-nested-dark" : "history-nested");
        press(Qt::Key_Escape);
        picture();
        EXPECT_TRUE(named("Forwarded messages")) << "Escape must only close the upper sheet.";
        press(Qt::Key_Escape);
        EVENTUALLY(!named("Forwarded messages"));
    }
}
