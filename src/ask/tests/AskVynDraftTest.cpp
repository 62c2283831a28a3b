#include "AskReplies.h"
#include "AskReplyBarModel.h"
#include "AskSelection.h"
#include "ChatDraft.h"
#include "ChatHistory.h"
#include "ChatStore.h"
#include "Files.h"
#include "HistoryPassage.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "MessageRules.h"
#include "ProgramWindows.h"
#include "QuickAsk.h"
#include "SignedInUser.h"
#include "TestPortal.h"

#include <QDir>
#include <QTemporaryDir>

using service::Fault;

namespace {

/// Nora asks her agent Atlas about Hana's messages.
class AskVynDraftTest : public testing::Test {
protected:
    AskVynDraftTest() {
        makePrimary(atlas);
        await(store.inbox.load({}));
        conversation = store.conversation(*store.inbox.row(hana));
        await(conversation->historySync.load({}));
    }
    void makePrimary(const service::Account& agent) {
        auto& settings = nora.service.world.settings;
        const auto own = nora.service.id("nora");
        (settings.find(own) ? settings.edit(own) : settings.add({.id = own})).primaryAssistantId =
            agent.assistant;
    }
    AskVynDraft& begin() { return begin(conversation->history.rows()); }
    AskVynDraft& begin(std::vector<SharedMessage> messages) {
        AskInput input{.conversation = conversation};
        input.messages = std::move(messages);
        ask.begin(std::move(input), [this] { ++sent; });
        ask.draft->prepare();
        EVENTUALLY(!ask.draft->busy && (ask.draft->ready || !ask.draft->error.value().isEmpty()));
        return *ask.draft.value();
    }
    std::vector<const service::Message*> questions() const {
        auto messages = nora.service.chats.history(vyn);
        std::erase_if(messages, [this](const auto* message) { return message->author == atlas.id; });
        return messages;
    }

    SignedInUser nora;
    const service::Account atlas = nora.service.agent("Atlas", "nora");
    const QString vyn = nora.service.direct("nora", "atlas");
    const QString hana = nora.service.direct("nora", "hana");
    /// Contains a Unicode line separator, which has to be quoted, too.
    const QString lunch = nora.service.say(hana, "hana", QString("Lunch?%1At noon?").arg(QChar(0x2028)));
    const QString where = nora.service.say(hana, "nora", "Where?");
    ChatStore& store = nora.session().get<ChatStore>();
    QuickAsk& ask = nora.session().get<QuickAsk>();
    std::shared_ptr<Conversation> conversation;
    int sent = 0;
};

} // namespace

TEST_F(AskVynDraftTest, DeletesTheDraftWhileAScreenshotIsEdited) {
    const QTemporaryDir folder;
    const auto path = folder.filePath("Screenshot.png");
    QImage(40, 30, QImage::Format_RGB32).save(path);
    TestPortal portal;
    portal.answer({{"uri", QUrl::fromLocalFile(path).toString()}});
    auto& draft = begin();
    draft.capture();
    EVENTUALLY(draft.editor);
    const auto held = draft.weak_from_this();
    ask.close();
    EVENTUALLY(held.expired());
}

TEST_F(AskVynDraftTest, BringsTheAnswerBackToTheOriginalChat) {
    nora.service.say(vyn, "atlas", "Good morning!");
    nora.service.say(vyn, "atlas", "Coffee?");
    const auto clear = [&](qint64 through) {
        nora.service.chats.clear(*nora.service.world.chats.find(vyn), nora.service.id("nora"), through);
    };
    clear(1);
    auto& draft = begin();
    EXPECT_EQ(draft.name, "Atlas");
    EXPECT_EQ(draft.quote, u"> Hana — Lunch?\n> At noon?\n> Me — Where?"_qs);
    EXPECT_EQ(draft.quotedText, u"Hana — Lunch?\nAt noon?\nMe — Where?"_qs);
    EXPECT_FALSE(draft.canSend);
    draft.choose(AskVynDraft::replyPrompt());
    // The main window has to open before the panel closes. Otherwise, another program would get the focus in
    // between.
    const QObject watching;
    bool wasOpen = false;
    QObject::connect(&ProgramWindows::shared(), &ProgramWindows::windowRequested, &watching,
                     [&] { wasOpen = ask.draft.value(); });
    draft.send();
    EVENTUALLY(sent == 1 && !ask.draft);
    EXPECT_TRUE(wasOpen) << "the main window opens before the panel closes";
    EXPECT_EQ(store.active->id(), vyn);
    EVENTUALLY(questions().size() == 1);
    const auto* const question = questions().front();
    // The history is cleared on another computer, which only the next page reveals.
    clear(2);
    nora.service.chats.post(*nora.service.world.chats.find(vyn),
                            {.author = atlas.id,
                             .content = {{"content_type", "text"}, {"text", "At the harbour."}},
                             .role = "assistant",
                             .parent = question->id});
    auto chat = store.retainedConversation(vyn);
    await(chat->historySync.load({}));

    AskReplyBarModel bar;
    bar.conversation = chat.get();
    bar.componentComplete();
    EVENTUALLY(bar.text == "At the harbour.");
    EXPECT_EQ(bar.name, "Hana");
    conversation->draft.setEditor({.text = "Hi!"});
    int questionsAsked = 0;
    QObject::connect(&bar, &AskReplyBarModel::confirmationWanted, [&] { ++questionsAsked; });
    bar.use(false);
    EVENTUALLY(questionsAsked == 1);

    // An answer for another chat arrives while the confirmation is open.
    const auto other = nora.service.say(vyn, "nora", "What do I tell Omar?");
    nora.session().get<AskReplies>().links.remember({.request = "other",
                                                     .account = nora.session().account.id,
                                                     .setup = *atlas.assistant,
                                                     .agent = atlas.id,
                                                     .vynChat = vyn,
                                                     .chat = nora.service.direct("nora", "omar"),
                                                     .name = "Omar",
                                                     .prompt = other});
    nora.service.chats.post(
        *nora.service.world.chats.find(vyn),
        {.author = atlas.id, .content = service::textContent("No."), .role = "assistant", .parent = other});
    await(chat->historySync.load({}));
    EVENTUALLY(bar.replies.value().size() == 2);
    EXPECT_EQ(bar.name, "Hana");
    bar.use(true);
    EVENTUALLY(conversation->draft.editor().text == "Hi!\nAt the harbour.");
    EXPECT_EQ(store.active->id(), hana);
    EVENTUALLY(bar.name == "Omar");
}

TEST_F(AskVynDraftTest, SendsNothingIfTheMessagesOrTheAgentHaveChanged) {
    auto& draft = begin();
    draft.question = "Why?";
    // Only the service knows this change.
    nora.service.chats.change(*nora.service.world.messages.find(lunch), [](service::Message& message) {
        message.content = service::textContent("Dinner?");
    });
    draft.send();
    EVENTUALLY(!draft.busy && !draft.error.value().isEmpty());
    EXPECT_EQ(draft.error, "The selection changed. Select the messages again.");
    ask.close();

    await(conversation->historySync.load({}));
    auto& other = begin();
    other.question = "Why?";
    makePrimary(nora.service.agent("Ledger", "nora"));
    other.send();
    EVENTUALLY(!other.busy && other.error == "Your Main Vyn changed.");
    EXPECT_TRUE(questions().empty());
    EXPECT_EQ(sent, 0);
    // The question is kept for the new agent.
    EXPECT_EQ(other.name, "Ledger");
    EXPECT_EQ(other.question, "Why?");
    other.send();
    EVENTUALLY(sent == 1);
}

TEST_F(AskVynDraftTest, CanAskAboutOldMessagesAfterTheirPageHasClosed) {
    const auto omar = nora.service.direct("nora", "omar");
    const auto first = nora.service.say(omar, "omar", "Lunch?");
    for (int number = 0; number < 150; ++number)
        nora.service.say(omar, "omar", QString::number(number));
    await(store.inbox.load({}));
    conversation = store.conversation(*store.inbox.row(omar));
    await(conversation->historySync.load({}));
    auto passage = await(HistoryPassage::open(conversation.get(), first));
    auto& draft = begin({passage->rows().front()});
    passage.reset();
    draft.question = "Why?";
    draft.send();
    EVENTUALLY(sent == 1 || !ask.draft->error.value().isEmpty());
    EXPECT_EQ(sent, 1);
}

TEST_F(AskVynDraftTest, CanRetryTheFirstQuestionToAnAgent) {
    auto& quill = nora.service.world.accounts.edit(nora.service.agent("Quill", "nora").id);
    quill.unasked = true;
    makePrimary(quill);
    auto& draft = begin();
    draft.question = "Why?";
    // When this request fails, the agent's chat has already been created.
    nora.service.server.fault("GET", "/api/v1/conversations/{id}/messages",
                              {.kind = Fault::refused, .status = 500, .times = 1});
    draft.send();
    EVENTUALLY(!draft.busy && !draft.error.value().isEmpty());
    draft.send();
    EVENTUALLY(sent == 1);
    EVENTUALLY(nora.service.chats.history(nora.service.direct("nora", "quill")).size() == 1);
}

TEST_F(AskVynDraftTest, ClosingThePanelLeavesNoCopyBehind) {
    const QTemporaryDir folder;
    const auto large = folder.filePath("large.txt");
    QFile file(large);
    ASSERT_TRUE(file.open(QFile::WriteOnly) && file.resize(8 << 20));
    const QDir drafts(Files::applicationSupport() + '/' + bundleIdentifier + "/Drafts");
    const auto kept = [&] { return drafts.entryList(QDir::AllEntries | QDir::NoDotAndDotDot); };
    const auto before = kept();
    ask.begin();
    ask.draft->prepare();
    EVENTUALLY(ask.draft->ready);
    ask.draft->addFiles({QUrl::fromLocalFile(large)});
    EVENTUALLY(kept() != before);
    ask.close();
    EVENTUALLY(kept() == before);
}

TEST_F(AskVynDraftTest, DeletesTheFilesIfTheQuestionIsNotSent) {
    const QTemporaryDir folder;
    const auto file = [&](const QString& name) {
        QFile made(folder.filePath(name));
        EXPECT_TRUE(made.open(QFile::WriteOnly) && made.write("text") == 4);
        return QUrl::fromLocalFile(made.fileName());
    };
    ask.begin();
    auto& draft = *ask.draft.value();
    draft.prepare();
    EVENTUALLY(draft.ready);
    draft.addFiles({file("one.txt"), file("photo.heic")});
    EVENTUALLY(draft.error == "Choose a JPEG, PNG, GIF, WebP or SVG image.");
    EXPECT_EQ(draft.files.rowCount(), 0) << "if one file is refused, none is added";
    draft.addFiles({file("one.txt"), file("two.txt")});
    EVENTUALLY(draft.files.rowCount() == 2);
    const auto copy = draft.files.at(1).path;
    EXPECT_TRUE(QFile::exists(copy));
    ask.close();
    EXPECT_FALSE(QFile::exists(copy));
}

TEST_F(AskVynDraftTest, AsksAboutFilesSelectedInAnotherProgram) {
    await(askAboutSelection(nora.app, {}));
    EXPECT_FALSE(ask.draft);

    const QTemporaryDir folder;
    Files::write(folder.filePath("two words.txt"), "Lunch");
    const QStringList files{QUrl::fromLocalFile(folder.filePath("two words.txt")).toString()};
    await(askAboutSelection(nora.app, files));
    auto* const draft = ask.draft.value();
    ASSERT_TRUE(draft);
    draft->prepare();
    EVENTUALLY(draft->ready);
    EXPECT_EQ(draft->files.count, 1);
    // A second question can't begin before the first one is finished.
    await(askAboutSelection(nora.app, files));
    EXPECT_EQ(ask.draft, draft);
}
