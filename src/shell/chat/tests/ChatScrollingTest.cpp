#include "AskReplies.h"
#include "ChatJumps.h"
#include "ChatScreenTest.h"
#include "ReadingPositions.h"
#include "RecentChats.h"

using service::Fault;

namespace {

class ChatScrollingTest : public ChatScreenTest {
protected:
    void scrollUp() {
        auto* const list = named("Messages");
        list->setProperty("reducedMotion", true);
        list->forceActiveFocus();
        press(Qt::Key_PageUp);
        press(Qt::Key_PageUp);
        EVENTUALLY(named("Jump to latest"));
    }
    /// Hidden messages: the steps of an agent.
    void work(const QString& chat, int count) {
        for (int step = 0; step < count; ++step)
            nora.service.chats.post(
                *nora.service.world.chats.find(chat),
                {.author = nora.service.id("hana"), .content = service::textContent("step"), .role = "tool"});
    }
    void markRead(const QString& chat) {
        nora.service.chats.read(*nora.service.world.chats.find(chat), nora.service.id("nora"),
                                qint64(nora.service.chats.history(chat).size()));
    }
};

} // namespace

TEST_F(ChatScrollingTest, RestoresTheScrollPosition) {
    say(hana, 60);
    markRead(hana);
    open(hana);
    EVENTUALLY(isInView("Message 60"));
    scrollUp();
    EXPECT_FALSE(isInView("Message 60"));
    int left = 60;
    while (!isInView(QStringLiteral("Message %1").arg(left)))
        --left;
    const auto place = [&] {
        const auto* const message = named(QStringLiteral("Message %1").arg(left));
        return message ? std::optional(message->mapToScene({}).y()) : std::nullopt;
    };
    const auto before = place();
    open(team);
    open(hana);
    EVENTUALLY(place() == before);
    EXPECT_FALSE(isInView("Message 60"));
}

TEST_F(ChatScrollingTest, KeepsTheScrollPositionWhileLoading) {
    say(hana, 60);
    markRead(hana);
    select(hana);
    auto& sync = store->active->historySync;
    // Another load was requested during the first one.
    QObject::connect(
        &sync, &HistorySync::pageMerged, &sync,
        [&] {
            nora.service.server.fault("GET", sentRoute, {.kind = Fault::held});
            sync.pendingLoad = HistorySync::PendingLoad::newest;
        },
        Qt::SingleShotConnection);
    EVENTUALLY(isInView("Message 60"));
    scrollUp();
    nora.service.server.removeFault("GET", sentRoute);
    EVENTUALLY(!sync.loading);
    runReadyTasks();
    picture();
    EXPECT_FALSE(isInView("Message 60"));
}

TEST_F(ChatScrollingTest, KeepsTheScrollPositionWhenTheAccountChanges) {
    say(hana, 60);
    markRead(hana);
    open(hana);
    EVENTUALLY(isInView("Message 60"));
    scrollUp();
    nora.session().end();
    const auto kept = await(
        RecentChats(nora.service.id("nora")).read<std::map<QString, ReadingPosition>>("reading-positions"));
    EXPECT_TRUE(kept && kept->contains(hana));
}

TEST_F(ChatScrollingTest, JumpsToAMessage) {
    say(hana, 200);
    const auto first = nora.service.chats.history(hana).front()->id;
    select(hana);
    store->active->get<ChatJumps>().pendingMainJump = first;
    EVENTUALLY(isInView("Message 1"));
    EXPECT_FALSE(named("The original message is unavailable."));
    EVENTUALLY(named("Cancel search") == nullptr);
}

TEST_F(ChatScrollingTest, JumpsToTheNewestMessage) {
    say(hana, 60);
    markRead(hana);
    open(hana);
    EVENTUALLY(isInView("Message 60"));
    EXPECT_FALSE(named("Jump to latest"));
    scrollUp();
    click(named("Jump to latest"));
    EVENTUALLY(isInView("Message 60") && !named("Jump to latest"));
}

TEST_F(ChatScrollingTest, ShowsAQuestionFromAnotherPartOfTheProgram) {
    const auto& agent = nora.service.agent("Atlas", "nora");
    const auto atlas = nora.service.direct("nora", "atlas");
    for (int number = 1; number <= 60; ++number)
        nora.service.say(atlas, "nora", QStringLiteral("Message %1").arg(number));
    start();
    auto& chat = open(atlas);
    EVENTUALLY(isInView("Message 60"));
    scrollUp();
    const auto ask = [&, row = chat.chat.value()](const QString& question) {
        nora.session().get<AskReplies>().ask({.draft = {.text = question}, .askingVyn = agent.assistant},
                                             row);
        EVENTUALLY(isInView(question));
    };
    ask("What is new?");

    // This also works if the chat would otherwise open at the first unread message.
    open(hana);
    for (int number = 1; number <= 60; ++number)
        nora.service.say(atlas, "atlas", QStringLiteral("Answer %1").arg(number));
    EVENTUALLY(store->inbox.row(atlas)->unreadCount == 60);
    ask("And now?");
}

TEST_F(ChatScrollingTest, ScrollsBackToTheFirstMessage) {
    say(hana, 150);
    work(hana, 250);
    nora.service.say(hana, "hana", "Done");
    markRead(hana);
    open(hana);
    EVENTUALLY(named("Done") && named("Message 150"));
    named("Messages")->forceActiveFocus();
    EVENTUALLY((press(Qt::Key_PageUp), isInView("Message 1")));
}

TEST_F(ChatScrollingTest, ScrollsFromAnOldMessageToTheNewest) {
    const auto first = nora.service.say(hana, "hana", "First");
    say(hana, 150);
    work(hana, 250);
    say(hana, 60);
    nora.service.say(hana, "hana", "Last");
    markRead(hana);
    select(hana);
    store->active->get<ChatJumps>().pendingMainJump = first;
    EVENTUALLY(isInView("First"));
    named("Messages")->forceActiveFocus();
    EVENTUALLY((press(Qt::Key_PageDown), isInView("Last")));
}
