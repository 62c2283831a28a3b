#include "ChatHistory.h"
#include "ChatStorage.h"
#include "ChatStore.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "MessageActions.h"
#include "MessageList.h"
#include "RecentChats.h"
#include "SampleWorld.h"
#include "SelectedMessagesModel.h"
#include "SelectionRemoval.h"
#include "SignedInUser.h"
#include "TestChats.h"
#include "TestPortal.h"
#include "ViewTest.h"

#include <QClipboard>
#include <QDir>
#include <QGuiApplication>
#include <QTemporaryDir>

using service::Fault;

namespace {

const QByteArray messageRoute = "/api/v1/conversations/{id}/messages/{message}";

/// Nora selects messages by Hana.
class SelectedMessagesTest : public ViewTest {
protected:
    SelectedMessagesTest() {
        store->attachWindow();
        EVENTUALLY(store->inbox.loaded);
    }
    ~SelectedMessagesTest() override { show("Item {}"); }

    void open(bool dark = false) {
        store->select(*store->inbox.row(hana));
        conversation = store->retainedConversation(hana);
        screen = show(chatView(500), {{"store", QVariant::fromValue(store)},
                                      {"conversation", QVariant::fromValue(conversation.get())},
                                      {"dark", dark}});
        EVENTUALLY(!conversation->historySync.initial() && named(QRegularExpression("One")));
    }
    void select(const QString& message) {
        QMetaObject::invokeMethod(screen, "open", Q_ARG(QString, "SelectPage"),
                                  Q_ARG(QVariant, QVariantMap({{"messageId", message}})));
        EVENTUALLY(named("1 selected"));
        picture();
    }
    /// Clicks the first mark of a message that isn't selected yet.
    void selectNext() {
        click(named("Select message"));
        picture();
    }
    void sendFile(const QString& name) {
        const auto& media = nora.service.world.storeMedia(
            {.id = service::newId(), .name = name, .type = "file"}, name.toUtf8());
        nora.service.chats.post(*nora.service.world.chats.find(hana),
                                {.author = nora.service.id("hana"),
                                 .content = {{"content_type", "text"},
                                             {"parts", QJsonArray{QJsonObject{{"type", "file"},
                                                                              {"media_id", media.id},
                                                                              {"filename", name},
                                                                              {"file_size", media.size}}}}},
                                 .role = "user"});
    }
    std::vector<SharedMessage> rows() const { return conversation->history.rows(); }

    SignedInUser nora;
    const QString hana = nora.service.direct("nora", "hana");
    const QString one = nora.service.say(hana, "hana", "One");
    const QString two = nora.service.say(hana, "nora", "Two");
    const QString three = nora.service.say(hana, "hana", "Three");
    ChatStore* store = &nora.restart().get<ChatStore>();
    std::shared_ptr<Conversation> conversation;
    QQuickItem* screen = nullptr;
};

} // namespace

TEST_F(SelectedMessagesTest, CopiesTheTextsInTheirOrder) {
    open();
    EXPECT_TRUE(named("Message Hana"));
    select(three);
    selectNext();
    EXPECT_TRUE(named("2 selected"));
    EXPECT_FALSE(named("Message Hana"));
    save("selection");
    click(named("Copy"));
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "One\n\nThree");
    EVENTUALLY(focusName() == "Message Hana");
    select(one);
    press(Qt::Key_C, Qt::ControlModifier);
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "One");
    select(one);
    press(Qt::Key_Escape);
    EXPECT_FALSE(named("1 selected"));
    open(true);
    select(one);
    save("selection-dark");
}

TEST_F(SelectedMessagesTest, TheMarkOfALongMessageStaysInView) {
    open();
    const auto story = nora.service.say(hana, "hana", QString("Once upon a time\n").repeated(90));
    await(conversation->historySync.load({}));
    select(story);
    auto* const list = screen->findChild<MessageList*>();
    for (const double position : {0.2, 0.4, 0.6}) {
        list->scrollTo(position);
        picture();
        const auto* const mark = named("Deselect message")->property("indicator").value<QQuickItem*>();
        const auto place = mark->mapRectToItem(list, mark->boundingRect());
        EXPECT_GE(place.top(), list->topEdge);
        EXPECT_LE(place.bottom(), list->height() - list->bottomEdge);
    }
    save("selection-long");
}

TEST_F(SelectedMessagesTest, SavesFilesAndRetriesTheMissingOnes) {
    sendFile("Plan.txt");
    sendFile("Plan.txt");
    open();
    QTemporaryDir folder;
    TestPortal portal;
    portal.choose({QUrl::fromLocalFile(folder.path())});
    const auto files = [&] { return QDir(folder.path()).entryList(QDir::Files); };

    select(rows()[3]->messageId);
    for (int times = 0; times < 4; ++times)
        selectNext();
    EXPECT_TRUE(named("5 selected"));
    click(named("Save files…"));
    EVENTUALLY(!named("5 selected") && !named("Stop"));
    EXPECT_EQ(files(), QStringList({"Plan 2.txt", "Plan.txt"}));
    EXPECT_EQ(portal.options["accept_label"], "Save here");
}

TEST_F(SelectedMessagesTest, SavingEndsWhenItsDownloadsAreStopped) {
    sendFile("Plan.txt");
    open();
    QTemporaryDir folder;
    TestPortal portal;
    portal.choose({QUrl::fromLocalFile(folder.path())});
    nora.service.server.fault("GET", "/media/{id}", {.kind = Fault::held});
    select(rows()[3]->messageId);
    click(named("Save files…"));
    EVENTUALLY(named("Stop") && !nora.service.server.requests("GET", "/media/{id}").empty());
    await(clearDownloads(RecentChats::of(conversation->session), {}));
    EVENTUALLY(!named("Stop"));
    EXPECT_EQ(conversation->get<MessageActions>().error.value(),
              "Saved 0 of 1 files. This was interrupted. Try again.");
    nora.service.server.removeFault("GET", "/media/{id}");
}

TEST_F(SelectedMessagesTest, StopsDeletingAtTheFirstFailure) {
    open();
    auto& removal = conversation->get<SelectionRemoval>();
    EXPECT_FALSE(await(removal.deleteSelection({})));
    auto stranger = *rows()[0];
    stranger.conversationId = "another";
    EXPECT_FALSE(await(removal.deleteSelection({rows()[1], stranger})));
    EXPECT_EQ(rows().size(), 3u) << "If one message can't be deleted, all of them stay.";

    select(one);
    selectNext();
    click(named("Delete for me"));
    EVENTUALLY(named("Delete these messages for you?"));
    save("selection-delete");
    nora.service.server.fault("DELETE", messageRoute, {.kind = Fault::refused, .times = 1});
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Delete these messages for you?"));
    EXPECT_TRUE(named("2 selected")) << "Escape must only close the question.";

    const auto selected = std::vector<SharedMessage>{rows()[0], rows()[1]};
    EXPECT_FALSE(await(removal.deleteSelection(selected)));
    EXPECT_EQ(rows().size(), 3u);
    EXPECT_EQ(conversation->get<MessageActions>().error.value(), "Broken for a test.");
    conversation->get<MessageActions>().error = QString();
    EXPECT_TRUE(await(removal.deleteSelection(selected)));
    EXPECT_TRUE(await(removal.deleteSelection(selected)))
        << "Messages that are already deleted count as a success.";
    EXPECT_EQ(rows().size(), 1u);
}
