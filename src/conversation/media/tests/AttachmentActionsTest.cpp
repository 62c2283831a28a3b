#include "AttachmentActions.h"
#include "AttachmentFile.h"
#include "ChatDownloads.h"
#include "ChatDraft.h"
#include "ChatHistory.h"
#include "ChatRowModel.h"
#include "Clipboard.h"
#include "FailureNotices.h"
#include "Files.h"
#include "MediaCache.h"
#include "MediaChat.h"
#include "MediaDevices.h"
#include "MediaElements.h"
#include "TestPortal.h"
#include "ViewTest.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QTemporaryDir>
#include <QtTest>

using namespace std::chrono_literals;
using service::Fault;

namespace {

const QByteArray attachmentRoute = "/media/{id}";

/// Hana has sent Nora two files.
class SentFiles : protected MediaChat {
protected:
    SentFiles() {
        talk.sendFile("hana", 2s, "file", "Prices.pdf");
        talk.sendFile("hana", 1s, "file", "Launch budget.csv");
        load();
        actions = &conversation->get<AttachmentActions>();
    }
    MessagePart part(size_t row) const {
        return conversation->history.rows()[row]->content.attachments().front();
    }
    bool isBusy(size_t row) { return conversation->get<ChatDownloads>().active(part(row).mediaKey()); }
    static QString copied() {
        const auto files = Clipboard::files();
        return files.isEmpty() ? QString() : files.front().fileName();
    }

    service::Server& server = nora.service.server;
    AttachmentActions* actions = nullptr;
};

class AttachmentActionsTest : protected SentFiles, public testing::Test {};

class AttachmentPagesTest : protected SentFiles, public ViewTest {
protected:
    ~AttachmentPagesTest() override { show("Item {}"); }
};

} // namespace

TEST_F(AttachmentActionsTest, ASlowDownloadDoesNotReplaceANewerCopy) {
    actions->copy(part(0));
    actions->copy(part(1));
    EVENTUALLY(copied() == "Launch budget.csv" && !isBusy(0));
    EXPECT_EQ(copied(), "Launch budget.csv");

    server.fault("GET", attachmentRoute, {.kind = Fault::held});
    talk.sendFile("hana", 0s, "audio", "Whistled tune.m4a");
    await(conversation->historySync.load({}));
    actions->copy(part(2));
    runReadyTasks();
    EXPECT_TRUE(isBusy(2));
    QGuiApplication::clipboard()->setText("Newer");
    server.removeFault("GET", attachmentRoute);
    EVENTUALLY(!isBusy(2));
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "Newer");
}

TEST_F(AttachmentActionsTest, CopiesAFileWhileThePreviousPictureIsPrepared) {
    talk.sendPhotos("hana", 0s, {"lake.webp"});
    await(conversation->historySync.load({}));
    actions->copy(part(2));
    EVENTUALLY(!copied().isEmpty());
    server.fault("GET", attachmentRoute, {.kind = Fault::held});
    actions->copy(part(1));
    EVENTUALLY(QGuiApplication::clipboard()->mimeData()->hasFormat("image/png"));
    server.removeFault("GET", attachmentRoute);
    EVENTUALLY(copied() == "Launch budget.csv");
}

TEST_F(AttachmentActionsTest, SavesToTheChosenPlace) {
    const QTemporaryDir folder;
    const auto place = folder.filePath("Mine.pdf");
    Files::write(place, "Old");
    TestPortal portal;
    portal.choose({QUrl::fromLocalFile(place)});
    server.fault("GET", attachmentRoute, {.kind = Fault::refused, .status = 404, .times = 2});
    auto& failures = FailureNotices::shared();
    for (const size_t row : {1, 0}) {
        actions->save(part(row));
        EVENTUALLY(!isBusy(row) && server.requests("GET", attachmentRoute).size() == 2 - row);
    }
    // Each failure is shown, and can be retried separately.
    EVENTUALLY(failures.text.value().startsWith("Launch budget.csv: "));
    EXPECT_EQ(failures.title.value(), "Couldn’t save attachment");
    failures.dismiss();
    EVENTUALLY(failures.text.value().startsWith("Prices.pdf: "));
    EXPECT_EQ(Files::read(place), "Old");
    failures.repeat();
    EXPECT_EQ(failures.current, 0);
    EVENTUALLY(conversation->get<MediaCache>().savedFile(part(0)) == place);
    EXPECT_EQ(Files::read(place), service::SampleFiles::read("Prices.pdf"));
}

TEST_F(AttachmentActionsTest, AsksOnlyOnceWhereToSave) {
    TestPortal portal;
    portal.neverAnswer();
    actions->save(part(0));
    EVENTUALLY(portal.options["current_name"] == "Prices.pdf");
    portal.options.clear();
    actions->save(part(0));
    QTest::qWait(100);
    EXPECT_TRUE(portal.options.isEmpty());
    actions->save(part(1));
    EVENTUALLY(portal.options["current_name"] == "Launch budget.csv");
}

TEST_F(AttachmentActionsTest, PlainFilesCanBeDroppedOnOtherChats) {
    talk.sendPhotos("hana", 0s, {"bridge.jpg"});
    await(conversation->historySync.load({}));
    const auto omar = nora.service.direct("nora", "omar");
    await(store->inbox.load({}));
    const auto chat = store->conversation(*store->inbox.row(omar));
    ChatInboxViewModel list;
    list.chats = store;
    ChatRowModel row;
    row.inbox = &list;
    row.chat = *store->inbox.row(omar);

    AttachmentFile file(conversation, part(0));
    file.receive(conversation.get());
    file.receive(chat.get());
    EVENTUALLY(chat->draft.saved().files.size() == 1);
    file.receive(&row);
    EVENTUALLY(chat->draft.saved().files.size() == 2);
    EXPECT_EQ(store->active.value(), chat.get());
    for (const auto& copy : chat->draft.saved().files)
        EXPECT_EQ(copy.fileContentType, "application/pdf");
    EXPECT_TRUE(conversation->draft.saved().empty());

    const AttachmentFile photo(conversation, part(2));
    EXPECT_FALSE(photo.isAccepted(chat.get()));
    EXPECT_FALSE(photo.isAccepted(&row));
}

TEST_F(AttachmentPagesTest, ShowsAPreviewWhenTheWindowBecomesActive) {
    QWindow other;
    other.show();
    other.requestActivate();
    EVENTUALLY(!window.isActive());
    // Requested before the person went to another chat.
    actions->preview(part(0));
    EVENTUALLY(!actions->previewed.value().isEmpty());
    show("Item { required property Conversation chat; width: 800; height: 600; AttachmentPages { "
         "conversation: chat "
         "} }",
         {{"chat", QVariant::fromValue(conversation.get())}});
    EXPECT_EQ(actions->previewed.value(), "");
    actions->preview(part(1));
    EVENTUALLY(!actions->previewed.value().isEmpty());
    EXPECT_FALSE(named("Launch budget.csv"));
    window.requestActivate();
    EVENTUALLY(named("Launch budget.csv"));
    EXPECT_EQ(actions->previewed.value(), "");
}

TEST_F(AttachmentPagesTest, OpensAFileByDoubleClickAndByKeyboard) {
    show(
        R"(Item {
            id: view
            required property Conversation conversation
            required property var media
            width: 800; height: 600
            Component.onCompleted: Theme.reducedMotion = true
            FileCard {
                width: 300
                conversation: view.conversation
                media: view.media
                name: "Budget"
                details: ""
                attachment: 0
            }
            AttachmentPages { anchors.fill: parent; conversation: view.conversation }
        })",
        {{"conversation", QVariant::fromValue(conversation.get())},
         {"media", mediaElements(*conversation->history.rows()[1], *conversation).front().toMap()["media"]}});
    const auto isOpen = [&] {
        EVENTUALLY(named("Launch budget.csv"));
        press(Qt::Key_Escape);
        EVENTUALLY(!named("Launch budget.csv"));
        return true;
    };
    const auto place = named("Budget")->mapToScene({150, 15}).toPoint();
    QTest::mouseDClick(&window, Qt::LeftButton, {}, place);
    EXPECT_TRUE(isOpen());
    for (const auto key : {Qt::Key_Return, Qt::Key_Space}) {
        named("Budget")->forceActiveFocus();
        press(key);
        EXPECT_TRUE(isOpen());
    }
}

TEST_F(AttachmentPagesTest, TheFocusFollowsASoundToItsPlayerAndBack) {
    MediaDevices::current().loudspeaker = "fakesink sync=true";
    talk.sendFile("hana", 0s, "audio", "Whistled tune.m4a");
    await(conversation->historySync.load({}));
    show(R"(Item {
            id: view
            required property Conversation conversation
            required property var element
            width: 420; height: 360
            AudioFile {
                conversation: view.conversation
                media: view.element.media
                name: "Tune"
                details: ""
                attachment: view.element.attachment
                widest: 300
            }
        })",
         {{"conversation", QVariant::fromValue(conversation.get())},
          {"element", mediaElements(*conversation->history.rows().back(), *conversation).front()}});
    press(Qt::Key_Tab);
    EXPECT_EQ(focusName(), "Play Tune");
    press(Qt::Key_Space);
    EVENTUALLY(focusName() == "Pause");
    // Closing the window pauses the sound, because it couldn't be stopped any more.
    window.close();
    window.show();
    EVENTUALLY(focusName() == "Play");
    for (int times = 0; times < 4 && focusName() != "Close player"; ++times)
        press(Qt::Key_Tab);
    press(Qt::Key_Space);
    EXPECT_EQ(focusName(), "Play Tune");
    MediaDevices::current() = {};
}
