#include "AskVynDraft.h"
#include "ChatHistory.h"
#include "Files.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "QuickAsk.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <QTemporaryDir>

namespace {

/// Nora asks her agent Atlas about Hana's messages.
class AskVynSheetTest : public ViewTest {
protected:
    AskVynSheetTest() {
        auto& settings = nora.service.world.settings;
        settings.add({.id = nora.service.id("nora")}).primaryAssistantId = atlas.assistant;
        nora.service.say(hana, "hana", "Lunch at noon?");
        await(store.inbox.load({}));
        const auto conversation = store.conversation(*store.inbox.row(hana));
        await(conversation->historySync.load({}));
        AskInput input{.conversation = conversation};
        input.messages = conversation->history.rows();
        ask.begin(std::move(input), [this] { ++sent; });
        draft = ask.draft->shared_from_this();
        show("AskVynSheet {}", {{"draft", QVariant::fromValue(draft.get())}});
        EVENTUALLY(draft->ready && !draft->busy);
        // The panel is larger once the messages are loaded.
        window.resize(window.width(), 600);
    }
    ~AskVynSheetTest() override { show("Item {}"); }

    SignedInUser nora;
    const service::Account atlas = nora.service.agent("Atlas", "nora");
    const QString vyn = nora.service.direct("nora", "atlas");
    const QString hana = nora.service.direct("nora", "hana");
    ChatStore& store = nora.session().get<ChatStore>();
    QuickAsk& ask = nora.session().get<QuickAsk>();
    /// Keeps the draft alive while it is shown.
    std::shared_ptr<AskVynDraft> draft;
    int sent = 0;
};

} // namespace

TEST_F(AskVynSheetTest, CanExtendAPromptAndSendFromAnyControl) {
    click(named("Summarize"));
    type(" it");
    EXPECT_EQ(draft->question, "Summarize it");
    auto* const quote = named("Hana — Lunch at noon?");
    ASSERT_TRUE(quote);
    click(quote);
    EXPECT_TRUE(quote->isAncestorOf(focused()));
    press(Qt::Key_Return);
    EVENTUALLY(sent == 1);
}

TEST_F(AskVynSheetTest, ClosesRightAfterAPreview) {
    const QTemporaryDir folder;
    const auto file = folder.filePath("Plan.txt");
    Files::write(file, "Bread");
    draft->addFiles({QUrl::fromLocalFile(file)});
    EVENTUALLY(draft->files.rowCount() == 1);
    auto* const panel = show("Loader { id: panel; required property AskVynDraft draft; "
                             "sourceComponent: AskVynSheet { draft: panel.draft } }",
                             {{"draft", QVariant::fromValue(draft.get())}});
    click(named("Preview Plan.txt"));
    EVENTUALLY(named("Close"));
    press(Qt::Key_Escape);
    panel->setProperty("active", false);
    EVENTUALLY(!named("Close"));
}
