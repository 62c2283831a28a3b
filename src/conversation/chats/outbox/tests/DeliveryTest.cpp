#include "ChatDeliveryQueue.h"
#include "ChatDraft.h"
#include "ChatEvents.h"
#include "ChatTransfer.h"
#include "Files.h"
#include "HistorySync.h"
#include "KeyValueStore.h"
#include "MediaCache.h"
#include "Outbox.h"
#include "SignedInUser.h"

#include <QFile>
#include <gmock/gmock.h>

using service::Fault;

namespace {

const QByteArray sendRoute = "/api/v1/conversations/{id}/messages";

/// Nora writes to Hana.
class DeliveryTest : public testing::Test {
protected:
    void write(const QString& text) { write(text, chat); }
    void write(const QString& text, const std::shared_ptr<Conversation>& chat) {
        type(text, chat);
        send(chat);
    }
    void type(const QString& text, const std::shared_ptr<Conversation>& chat) {
        auto editor = chat->draft.editor();
        editor.updateText(text);
        chat->draft.setEditor(editor);
    }
    void send(const std::shared_ptr<Conversation>& chat) {
        ASSERT_TRUE(chat->draft.enqueue()) << qPrintable(chat->draft.error.value());
        queue.deliver(chat);
    }
    std::shared_ptr<Conversation> open() {
        return makeSharedDeletedLater<Conversation>(Chat{.conversationId = conversation, .type = "direct"},
                                                    nora.session());
    }
    /// The texts that the service has received, in order.
    QStringList arrived() { return arrived(conversation); }
    QStringList arrived(const QString& conversation) {
        QStringList texts;
        for (const auto* message : nora.service.chats.history(conversation))
            texts += message->content["parts"][0]["text"].toString();
        return texts;
    }
    void settle() { await(queue.finishDelivery(conversation)); }
    Attachment copyOfNotes() {
        Files::makeFolder(Files::caches());
        Files::write(notes, "hello");
        return Attachment::copy(QUrl::fromLocalFile(notes));
    }

    const QString notes = Files::caches() + "/notes.txt";
    ManualClock clock;
    SignedInUser nora;
    const QString conversation = nora.service.direct("nora", "hana");
    ChatDeliveryQueue& queue = nora.session().get<ChatDeliveryQueue>();
    std::shared_ptr<Conversation> chat = open();
};

} // namespace

TEST_F(DeliveryTest, SendsInOrder) {
    for (const auto* text : {"one", "two", "three"})
        write(text);
    settle();
    EXPECT_EQ(arrived(), (QStringList{"one", "two", "three"}));
    EXPECT_TRUE(chat->outbox.sends().empty());
    EXPECT_EQ(chat->history.rows().size(), 3u);
    EXPECT_EQ(chat->draft.saved(), Draft{.requestID = chat->draft.saved().requestID});
    EVENTUALLY(nora.service.server.requests("GET", "/api/v1/conversations/inbox").size() == 1);
}

TEST_F(DeliveryTest, SendsOnceDespiteFaults) {
    const Fault faults[] = {
        {.kind = Fault::refused, .status = 503, .times = 2},
        {.kind = Fault::handledThenCut, .times = 3},
        {.kind = Fault::truncated, .times = 1},
        {.kind = Fault::cut, .times = 3},
    };
    QStringList expected;
    for (const auto& fault : faults) {
        nora.service.server.fault("POST", sendRoute, fault);
        expected += QString::number(expected.size());
        write(expected.last());
        await(queue.finishDelivery(conversation), [&] { clock.advance(1s); });
        EXPECT_EQ(arrived(), expected);
        EXPECT_TRUE(chat->outbox.sends().empty());
    }
}

TEST_F(DeliveryTest, AWaitingChatDoesNotBlockOthers) {
    const auto other = makeSharedDeletedLater<Conversation>(
        Chat{.conversationId = nora.service.direct("nora", "omar"), .type = "direct"}, nora.session());
    nora.service.server.fault("POST", sendRoute, {.kind = Fault::held, .times = 1});
    write("one");
    write("two");
    EVENTUALLY(!nora.service.server.requests("POST", sendRoute).empty());
    write("elsewhere", other);
    await(queue.finishDelivery(other->id()));
    EXPECT_EQ(arrived(other->id()), QStringList{"elsewhere"});
    EXPECT_TRUE(arrived().isEmpty());
    nora.service.server.removeFault("POST", sendRoute);
    settle();
    EXPECT_EQ(arrived(), (QStringList{"one", "two"}));
}

TEST_F(DeliveryTest, SkipsAPermanentlyRefusedMessage) {
    nora.service.server.fault("POST", sendRoute, {.kind = Fault::refused, .status = 400, .times = 1});
    write("refused");
    write("next");
    settle();
    EXPECT_EQ(arrived(), QStringList{"next"});
    ASSERT_EQ(chat->outbox.sends().size(), 1u);
    const auto failed = chat->outbox.sends().front().id();
    EXPECT_EQ(chat->outbox.failedSend()->error, "Broken for a test.");

    chat->draft.editFailed(failed);
    EXPECT_EQ(chat->draft.editor().text, "refused");
    EXPECT_TRUE(chat->outbox.sends().empty());
    EXPECT_NE(chat->draft.saved().requestID, failed);
}

TEST_F(DeliveryTest, ExplainsThatTheRecipientIsBlocked) {
    const auto hana = nora.service.id("hana");
    chat->chat = Chat{
        .conversationId = conversation, .type = "direct", .memberIds = QStringList{chat->accountID(), hana}};
    for (const bool own : {false, true}) {
        nora.service.contacts.block(own ? chat->accountID() : hana, own ? hana : chat->accountID(), true);
        write("Hello");
        settle();
        EXPECT_EQ(chat->outbox.sends().back().error, own ? "You blocked Hana. Unblock them to send messages."
                                                         : "This is no longer available to your account.");
    }
}

TEST_F(DeliveryTest, ContinuesWhenTheConnectionIsBack) {
    nora.service.server.fault("POST", sendRoute, {.kind = Fault::refused, .status = 503});
    write("first");
    write("second");
    await(queue.finishDelivery(conversation), [&] { clock.advance(1s); });
    EXPECT_TRUE(arrived().isEmpty());
    EXPECT_TRUE(chat->outbox.failedSend()->retryable);
    const auto tries = nora.service.server.requests("POST", sendRoute).size();
    queue.deliver(chat); // does nothing until `resume`
    settle();
    EXPECT_EQ(nora.service.server.requests("POST", sendRoute).size(), tries);

    nora.service.server.removeFault("POST", sendRoute);
    queue.resume();
    settle();
    EXPECT_EQ(arrived(), (QStringList{"first", "second"}));
}

TEST_F(DeliveryTest, RetriesWhileTheChannelStaysConnected) {
    auto& events = nora.session().get<ChatEvents>();
    TaskScope listening;
    listening.start(events.listen());
    EVENTUALLY(events.isOpen());
    nora.service.server.fault("POST", sendRoute, {.kind = Fault::refused, .status = 503});
    write("first");
    await(queue.finishDelivery(conversation), [&] { clock.advance(1s); });
    write("second");
    nora.service.server.removeFault("POST", sendRoute);
    EXPECT_TRUE(arrived().isEmpty());
    // Advance the clock in small steps: the channel would time out if it skipped 30 seconds.
    EVENTUALLY((clock.advance(1s), arrived() == (QStringList{"first", "second"})));
}

TEST_F(DeliveryTest, SendsOnlyWhatIsMissingAfterARestart) {
    nora.service.server.fault("POST", sendRoute, {.kind = Fault::held});
    write("arrived");
    write("still here");
    EVENTUALLY(!nora.service.server.requests("POST", sendRoute).empty());
    const auto first = chat->outbox.sends()[0].id();
    // The program ends here, and the service processes the first message afterwards.
    queue.end();
    nora.service.server.removeFault("POST", sendRoute);
    EVENTUALLY(arrived().size() <= 1);
    if (arrived().isEmpty())
        nora.service.chats.post(*nora.service.world.chats.find(conversation),
                                {.author = nora.service.id("nora"),
                                 .content = service::textContent("arrived"),
                                 .requestId = first});

    chat = open();
    EXPECT_EQ(chat->outbox.interruptedIDs().size(), 2);
    await(queue.retryAfterCheckingDelivery(chat, chat->outbox.sends()[0].id()));
    settle();
    EXPECT_EQ(arrived(), (QStringList{"arrived", "still here"}));
}

TEST_F(DeliveryTest, ALeftoverDraftDoesNotHideOtherMessages) {
    const auto place = ChatDraft::key(chat->accountID(), conversation);
    type("hello", chat);
    const auto written = *KeyValueStore::standard().data(place);
    send(chat);
    settle();
    // The draft couldn't be deleted, because of a full disk or a power cut.
    const auto comeBack = [&] {
        KeyValueStore::standard().setData(place, written);
        chat = open();
        EXPECT_EQ(chat->draft.editor().text, "hello");
    };

    comeBack();
    write("something else", chat);
    settle();
    EXPECT_EQ(arrived(), (QStringList{"hello", "something else"}));

    comeBack();
    send(chat);
    settle();
    EXPECT_EQ(arrived(), (QStringList{"hello", "something else"}));

    comeBack();
    await(chat->historySync.load({}));
    EXPECT_EQ(chat->draft.editor().text, "");
    EXPECT_FALSE(KeyValueStore::standard().data(place));
}

TEST_F(DeliveryTest, SendsTheSameTextTwice) {
    const auto place = ChatDraft::key(chat->accountID(), conversation);
    type("hello", chat);
    const auto written = *KeyValueStore::standard().data(place);
    // In the second round, an earlier run had already queued the restored draft.
    for (const size_t count : {2, 4}) {
        KeyValueStore::standard().setData(place, written);
        chat = open();
        for (int times = 0; times < 2; ++times) {
            type("hello", chat);
            ASSERT_TRUE(chat->draft.enqueue());
        }
        QSet<QString> ids;
        for (const auto& send : chat->outbox.sends())
            ids.insert(send.id());
        EXPECT_EQ(size_t(ids.size()), count);
    }
}

TEST_F(DeliveryTest, RemovesARestoredDraftThatWasSent) {
    type("hello", chat);
    chat = open();
    await(chat->historySync.load({}));
    const auto place = ChatDraft::key(chat->accountID(), conversation);
    const auto written = *KeyValueStore::standard().data(place);
    send(chat);
    settle();
    KeyValueStore::standard().setData(place, written);
    chat = open();
    await(chat->historySync.load({}));
    EXPECT_EQ(chat->draft.editor().text, "");
}

TEST_F(DeliveryTest, KeepsTheUnsentPartOfARestoredDraft) {
    const auto file = copyOfNotes();
    type("with a file", chat);
    chat->draft.stage(file);
    const auto place = ChatDraft::key(chat->accountID(), conversation);
    const auto written = *KeyValueStore::standard().data(place);
    nora.service.server.fault("POST", "/api/v1/media/{kind}", {.kind = Fault::held});
    send(chat);
    EVENTUALLY(arrived().size() == 1);
    queue.end();
    KeyValueStore::standard().remove(Outbox::key(chat->accountID(), conversation));
    KeyValueStore::standard().setData(place, written);

    chat = open();
    await(chat->historySync.load({}));
    EXPECT_EQ(chat->draft.editor().text, "");
    EXPECT_EQ(chat->draft.saved().files, std::vector{file});
    EXPECT_TRUE(QFile::exists(file.url.toLocalFile()));
}

TEST_F(DeliveryTest, UploadsFilesBeforeTheirMessage) {
    const auto file = copyOfNotes();
    auto draft = chat->draft.saved();
    draft.files = {file};
    chat->draft.setSaved(draft);
    write("with a file");
    settle();
    ASSERT_EQ(chat->history.rows().size(), 2u); // the text is a message of its own
    const auto attachments = chat->history.rows()[1]->content.attachments();
    ASSERT_EQ(attachments.size(), 1u);
    EXPECT_EQ(attachments[0].filename, "notes.txt");
    EXPECT_FALSE(QFile::exists(file.url.toLocalFile()));
    EXPECT_TRUE(QFile::exists(notes));
    // The sent file is reused instead of being downloaded.
    EXPECT_EQ(Files::read(await(chat->get<MediaCache>().exportFile(attachments[0]))), "hello");
    EXPECT_EQ(nora.service.server.requests("GET", "/media/{id}").size(), 0u);
}

TEST_F(DeliveryTest, ACancelledUploadIsSentAfterTheOthers) {
    const QByteArray uploadRoute = "/api/v1/media/{kind}";
    nora.service.server.fault("POST", uploadRoute, {.kind = Fault::held});
    nora.service.server.fault("POST", sendRoute, {.kind = Fault::held});
    chat->draft.stage(copyOfNotes());
    send(chat);
    EVENTUALLY(!nora.service.server.requests("POST", uploadRoute).empty());
    write("next");
    chat->outbox.upload.value()->cancel();
    EVENTUALLY(!nora.service.server.requests("POST", sendRoute).empty());
    const auto stopped = chat->outbox.sends().front();
    EXPECT_EQ(stopped.error, "Upload canceled");
    EXPECT_TRUE(chat->outbox.interruptedIDs().isEmpty());

    await(queue.retryAfterCheckingDelivery(chat, stopped.id()));
    nora.service.server.removeFault("POST", uploadRoute);
    nora.service.server.removeFault("POST", sendRoute);
    settle();
    EXPECT_TRUE(chat->outbox.sends().empty());
    ASSERT_EQ(chat->history.rows().size(), 2u);
    EXPECT_EQ(chat->history.rows()[0]->content.displayText(), "next");
    EXPECT_EQ(chat->history.rows()[1]->content.attachments().size(), 1u);
}

TEST(Outgoing, SplitsADraftIntoMessages) {
    const auto file = [](const QString& name) { return Attachment{.url = QUrl("file:///" + name)}; };
    const std::tuple<QString, QStringList, std::vector<int>> cases[] = {
        {"text", {}, {0}},
        {"text", {"a.png", "b.png", "c.pdf", "d.png"}, {2, 1, 1}},
        {"text", {"a.pdf", "b.png"}, {0, 1, 1}},
        {" ", {"a.pdf", "b.pdf"}, {1, 1}},
        {" ", {}, {}},
    };
    for (const auto& [text, names, files] : cases) {
        Draft draft{.text = text, .parentId = "m"};
        for (const auto& name : names)
            draft.files.push_back(file(name));
        const auto sends = Outgoing::split(draft);
        std::vector<int> counts;
        QSet<QString> ids;
        for (const auto& send : sends) {
            counts.push_back(int(send.draft.files.size()));
            ids.insert(send.id());
        }
        EXPECT_EQ(counts, files);
        EXPECT_EQ(ids.size(), int(sends.size()));
        if (!sends.empty()) {
            EXPECT_EQ(sends[0].id(), draft.requestID);
            EXPECT_EQ(sends[0].draft.parentId, "m");
        }
    }
}
