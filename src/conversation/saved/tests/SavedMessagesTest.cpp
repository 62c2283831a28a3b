#include "SavedMessages.h"
#include "ChatHistory.h"
#include "ChatStorage.h"
#include "MessageActions.h"
#include "Outbox.h"
#include "RecentChats.h"
#include "SharedPart.h"
#include "StoreTest.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>

using service::Fault;

namespace {

const QByteArray mediaRoute = "/media/{id}";

/// Nora saves messages by Hana.
class SavedMessagesTest : public StoreTest {
protected:
    SavedMessagesTest() {
        connect();
        EVENTUALLY(store->inbox.loaded);
    }

    SavedMessages& saves() const { return store->session.get<SavedMessages>(); }
    QString folder() { return SavedMessages::directory(nora.service.id("nora")); }
    /// Sends a message with a file for each name, and returns its id.
    QString sendFiles(const QStringList& names) {
        QJsonArray parts{QJsonObject{{"type", "text"}, {"text", "The files"}}};
        for (const auto& name : names) {
            const auto& media = nora.service.world.storeMedia(
                {.id = service::newId(), .name = name, .type = "file"}, name.toUtf8());
            parts.append(QJsonObject{
                {"type", "file"}, {"media_id", media.id}, {"filename", name}, {"file_size", media.size}});
        }
        return nora.service.chats
            .post(*nora.service.world.chats.find(hana),
                  {.author = nora.service.id("hana"),
                   .content = {{"content_type", "text"}, {"parts", parts}},
                   .role = "user"})
            .id;
    }
    ChatMessage message(const std::shared_ptr<Conversation>& conversation, const QString& id) {
        return **conversation->history.original(id);
    }
    bool save(const std::shared_ptr<Conversation>& conversation, const std::vector<ChatMessage>& messages) {
        return await([](SharedPromise<bool> saved) -> Task<bool> {
            co_return co_await saved;
        }(saves().save(messages, conversation)));
    }
};

} // namespace

TEST_F(SavedMessagesTest, KeepTheirFilesAfterTheMessageIsDeleted) {
    const auto id = sendFiles({"Plan.txt", "Plan.txt"});
    const auto conversation = open(hana);
    const auto files = message(conversation, id);
    ASSERT_TRUE(save(conversation, {files, message(conversation, hello), files}));
    ASSERT_EQ(saves().items.value().size(), 2u);
    EXPECT_EQ(saves().items.value().front().text, "Hello") << "The newest message has to be the first.";

    conversation->history.remove(id);
    start();
    ASSERT_EQ(saves().items.value().size(), 2u);
    const auto kept = saves().items.value().back();
    EXPECT_EQ(kept.sender, "Hana");
    ASSERT_EQ(kept.files.size(), 2u);
    for (const int file : {0, 1}) {
        const auto path = saves().url(kept, file)->toLocalFile();
        EXPECT_EQ(Files::read(path), "Plan.txt");
        EXPECT_EQ(QFileInfo(QFileInfo(path).path()).permissions() & 0x77, 0);
    }
    EXPECT_TRUE(saves().contains(files));

    saves().remove({kept.id, saves().items.value().front().id});
    EVENTUALLY(saves().items.value().empty());
    EVENTUALLY(QDir(folder()).entryList(QDir::Dirs | QDir::NoDotAndDotDot).isEmpty());
}

TEST_F(SavedMessagesTest, MissingFilesCanBeDownloadedLater) {
    const auto id = sendFiles({"One.txt", "Two.txt"});
    const auto conversation = open(hana);
    nora.service.server.fault("GET", mediaRoute, {.kind = Fault::refused, .times = 1});
    ASSERT_TRUE(save(conversation, {message(conversation, id)}));
    const auto kept = saves().items.value().front();
    EXPECT_TRUE(kept.files[0].missing && kept.files[0].retryKey);
    EXPECT_FALSE(saves().url(kept, 0));
    EXPECT_TRUE(saves().url(kept, 1));

    nora.service.server.fault("GET", mediaRoute, {.kind = Fault::refused, .times = 1});
    saves().retry(kept.id, 0);
    EVENTUALLY(!saves().busy);
    EXPECT_EQ(saves().error.value(), "Couldn’t download this attachment. Try again.");
    saves().retry(kept.id, 0);
    EVENTUALLY(!saves().busy);
    EXPECT_EQ(saves().error.value(), "");
    EXPECT_EQ(Files::read(saves().url(saves().items.value().front(), 0)->toLocalFile()), "One.txt");
}

TEST_F(SavedMessagesTest, DoesNotSaveAMessageThatIsRecalledInTheMeantime) {
    const auto id = sendFiles({"One.txt"});
    const auto conversation = open(hana);
    const auto saved = saves().save({message(conversation, id)}, conversation);
    EXPECT_TRUE(saves().busy);
    EXPECT_FALSE(save(conversation, {message(conversation, hello)})) << "Only one save can run at a time.";
    conversation->history.remove(id);
    EXPECT_FALSE(await([](SharedPromise<bool> saved) -> Task<bool> { co_return co_await saved; }(saved)));
    EXPECT_EQ(conversation->get<MessageActions>().error.value(),
              "Couldn’t save this message. This is no longer available to your account.");
    EXPECT_TRUE(QDir(folder()).entryList(QDir::Dirs | QDir::NoDotAndDotDot).isEmpty());
}

TEST_F(SavedMessagesTest, AnUnreadableListIsNotOverwritten) {
    Files::makeFolder(folder());
    Files::write(folder() + "/messages.json", "[{}]");
    const auto conversation = open(hana);
    EXPECT_TRUE(saves().unavailable);
    EXPECT_EQ(saves().error.value(), "Couldn’t open saved messages.");
    EXPECT_FALSE(save(conversation, {message(conversation, hello)}));
    EXPECT_EQ(Files::read(folder() + "/messages.json"), "[{}]");
    Files::remove(folder());
}

TEST_F(SavedMessagesTest, CanBeSentAsNewMessages) {
    const auto id = sendFiles({"One.txt", "Two.txt"});
    const auto conversation = open(hana);
    nora.service.server.fault("GET", mediaRoute, {.kind = Fault::refused, .times = 1});
    ASSERT_TRUE(save(conversation, {message(conversation, id), message(conversation, hello)}));
    const auto target = open(omar);
    const auto before = nora.service.chats.history(omar).size();
    await([](SharedPromise<std::monostate> sent) -> Task<> {
        co_await sent;
    }(saves().forward(saves().items, target)));
    EVENTUALLY(nora.service.chats.history(omar).size() == before + 3);
    QStringList sent;
    for (size_t place = before; place < before + 3; ++place)
        sent += QString::fromUtf8(compactJson(nora.service.chats.history(omar)[place]->content));
    EXPECT_TRUE(sent[0].contains("The files"));
    EXPECT_TRUE(sent[1].contains("Two.txt"));
    EXPECT_TRUE(sent[2].contains("Hello"));
}

TEST(SavedMessageTest, IsFoundByAllVisibleTexts) {
    const SavedMessage save{.chat = "Launch week",
                            .sender = "Maya",
                            .text = "Which door?",
                            .files = {{.name = "Poster.png"}, {.name = "Two", .missing = true}}};
    for (const auto* word : {"", "launch", "MAYA", "door", "poster"})
        EXPECT_TRUE(save.matches(word)) << word;
    EXPECT_FALSE(save.matches("  "));

    auto shared = save;
    const SharedPart text(SharedPart::Value(QString("a"))), image{SharedPart::Value(SharedPart::Image())};
    shared.sharedParts = std::vector<SharedPart>{text, image, image, text};
    EXPECT_EQ(shared.forwardingParts(), std::vector<SharedPart>({text, image, text}));
    EXPECT_EQ(decodeJson<SavedMessage>(encodeJson(shared)), shared);

    SavedMessage blank{.text = " \n", .files = {{.name = "Gone", .missing = true}}};
    EXPECT_FALSE(blank.canForward());
    blank.text.clear();
    EXPECT_EQ(blank.preview(), "Gone");
}

TEST_F(SavedMessagesTest, AreSavedWithoutFilesWhoseDownloadIsStopped) {
    const auto id = sendFiles({"One.txt"});
    const auto conversation = open(hana);
    nora.service.server.fault("GET", mediaRoute, {.kind = Fault::held});
    const auto saved = saves().save({message(conversation, id)}, conversation);
    EVENTUALLY(!server().requests("GET", mediaRoute).empty());
    await(clearDownloads(RecentChats::of(conversation->session), {}));
    nora.service.server.removeFault("GET", mediaRoute);
    EXPECT_TRUE(await([](SharedPromise<bool> saved) -> Task<bool> { co_return co_await saved; }(saved)));
    EXPECT_TRUE(saves().items.value().front().files[0].retryKey);
}
