#include "TranscriptState.h"
#include "ChatReadState.h"
#include "ChatStore.h"
#include "HistorySync.h"
#include "SignedInUser.h"

#include <gmock/gmock.h>

using service::Fault;
using Target = TranscriptPosition::Target;

namespace {

const Target bottom = TranscriptPosition::Bottom();

Target top(const QString& message, double inset = 0) {
    return TranscriptPosition::Top{message, inset};
}

Target center(const QString& message) {
    return TranscriptPosition::Center{message};
}

/// Nora reads her chat with Hana.
class TranscriptStateTest : public testing::Test {
protected:
    void say(int from, int to, const QString& who = "hana") {
        for (int number = from; number <= to; ++number)
            ids.push_back(nora.service.say(conversation, who, QString::number(number)));
    }
    /// Adds the steps of an agent's work, which are invisible messages.
    void work(int count) {
        for (int step = 0; step < count; ++step)
            nora.service.chats.post(
                *nora.service.world.chats.find(conversation),
                {.author = nora.service.id("hana"), .content = service::textContent("step"), .role = "tool"});
    }
    void readUpTo(int number) {
        nora.service.chats.read(*nora.service.world.chats.find(conversation), nora.service.id("nora"),
                                number);
    }
    /// The chat's row in the inbox.
    Chat row() {
        const auto& record = *nora.service.world.chats.find(conversation);
        return fromJson<Chat>(nora.service.chats.row(record, nora.service.id("nora")), Keys::snakeCase);
    }
    /// Creates the chat and the state of its view, as after a start of the program.
    void openScreen() {
        scope.cancelAll();
        state.reset();
        chat = makeSharedDeletedLater<Conversation>(row(), nora.session());
        state = std::make_unique<TranscriptState>();
        state->conversation = chat.get();
    }
    Task<> opening() {
        return state->open(
            {.savedPosition = [this]() -> Task<std::optional<ReadingPosition>> { co_return saved; },
             .read = [this] { ++reads; }});
    }
    void open() {
        openScreen();
        await(opening());
    }
    const QString& id(int number) const { return ids[size_t(number - 1)]; }
    std::optional<Target> target() const { return state->scrollPosition.value().target; }
    /// Reports these messages as visible, like the list does.
    void see(int from, int to) {
        QStringList seen;
        for (int number = from; number <= to; ++number)
            seen += id(number);
        const auto& rows = state->rows();
        const auto& first = rows[state->window.value().start(rows)]->messageId;
        const auto& last = rows.back()->messageId;
        state->motion->bookmark = ReadingPosition{id(from), -3};
        state->report(seen, last, last == id(to), first == id(from));
    }
    void jumpTo(const QString& message) {
        state->jumpTarget = message;
        jump = scope.start(state->jump());
    }

    SignedInUser nora;
    const QString conversation = nora.service.direct("nora", "hana");
    const char* const messagesRoute = "/api/v1/conversations/{id}/messages";
    std::vector<QString> ids;
    std::shared_ptr<Conversation> chat;
    std::unique_ptr<TranscriptState> state;
    std::optional<ReadingPosition> saved;
    int reads = 0;
    RunningTask jump;
    TaskScope scope;
};

} // namespace

TEST_F(TranscriptStateTest, OpensAReadChatAtItsEnd) {
    say(1, 60);
    readUpTo(60);
    open();
    EXPECT_EQ(target(), bottom);
    EXPECT_TRUE(state->positioned);
    EXPECT_GT(reads, 0);

    EXPECT_EQ(state->readReason(), std::nullopt); // the list hasn't reported anything yet
    see(50, 60);
    EXPECT_EQ(state->readReason(), ChatReadReason::openAndRead);
    EXPECT_EQ(state->readReason(), ChatReadReason::read);
    EXPECT_FALSE(state->savedPosition());
}

TEST_F(TranscriptStateTest, OpensAtTheFirstUnreadMessage) {
    say(1, 60);
    readUpTo(50);
    open();
    EXPECT_EQ(target(), top(id(51)));
    EXPECT_EQ(state->firstUnread.value(), id(51));
    see(51, 55);
    EXPECT_EQ(state->readReason(), ChatReadReason::open);
    EXPECT_EQ(state->readReason(), std::nullopt);

    // The first unread message can be much older than the newest page.
    say(61, 400);
    open();
    EXPECT_EQ(target(), top(id(51)));
    ASSERT_TRUE(state->passage.value());
    EXPECT_TRUE(state->history().message(id(51)));
    see(51, 55);
    EXPECT_EQ(state->readReason(), std::nullopt);
}

TEST_F(TranscriptStateTest, OpensWhereTheUserStoppedReading) {
    say(1, 300);
    readUpTo(300);
    saved = ReadingPosition{id(250), -12};
    open();
    EXPECT_EQ(target(), top(id(250), -12));
    EXPECT_FALSE(state->passage.value());

    saved = ReadingPosition{id(20), -12};
    open();
    EXPECT_EQ(target(), top(id(20), -12));
    EXPECT_TRUE(state->passage.value());

    // First a message that is gone, then one that can't be loaded because of an outage.
    saved = ReadingPosition{"gone", 0};
    open();
    EXPECT_EQ(target(), bottom);
    saved = ReadingPosition{id(20), 0};
    nora.service.server.fault("GET", "/api/v1/messages/{message}", {.kind = Fault::refused, .status = 503});
    open();
    EXPECT_TRUE(state->restoreFailed);
    EXPECT_FALSE(state->positioned);
    nora.service.server.removeFault("GET", "/api/v1/messages/{message}");
    await(opening());
    EXPECT_FALSE(state->restoreFailed);
    EXPECT_EQ(target(), top(id(20)));
}

TEST_F(TranscriptStateTest, KeepsThePositionIfThePersonScrollsDuringTheLoad) {
    say(1, 60);
    readUpTo(40);
    openScreen();
    // Another load begins right after the first page, and doesn't end yet.
    QObject::connect(
        &chat->historySync, &HistorySync::pageMerged, chat.get(),
        [this] {
            nora.service.server.fault("GET", messagesRoute, {.kind = Fault::held});
            chat->historySync.pendingLoad = HistorySync::PendingLoad::newest;
        },
        Qt::SingleShotConnection);
    const auto running = scope.start(opening());
    EVENTUALLY(!chat->historySync.initial());
    state->motion->moved();
    see(25, 35);
    nora.service.server.removeFault("GET", messagesRoute);
    EVENTUALLY(!running);
    EXPECT_EQ(target(), std::nullopt);
    EXPECT_TRUE(state->positioned);
    EXPECT_EQ(state->firstUnread.value(), id(41));
}

TEST_F(TranscriptStateTest, FollowsNewMessagesAtTheEndOnly) {
    say(1, 60);
    readUpTo(60);
    open();
    see(50, 60);
    state->readReason();
    const auto arrive = [&](int number) {
        say(number, number);
        await(chat->historySync.load({}));
        const auto before = state->scrollPosition.value().revision;
        state->tailChanged(id(number - 1), {});
        return state->scrollPosition.value().revision > before;
    };
    EXPECT_TRUE(arrive(61));
    see(30, 40);
    // Lines about events, such as the user's own calls, don't count as new messages.
    nora.service.chats.post(*nora.service.world.chats.find(conversation),
                            {.author = nora.service.id("nora"),
                             .content = {{"content_type", "activity"},
                                         {"event_type", "people_call_ended"},
                                         {"data", QJsonObject{{"outcome", "missed"}}}},
                             .role = "system"});
    await(chat->historySync.load({}));
    state->tailChanged(id(61), {});
    EXPECT_EQ(state->firstUnread.value(), "");
    EXPECT_FALSE(arrive(62));
    EXPECT_EQ(state->firstUnread.value(), id(62));
    EXPECT_FALSE(arrive(63));
    EXPECT_EQ(state->firstUnread.value(), id(62));
}

TEST_F(TranscriptStateTest, JumpsToAnyMessageAndBack) {
    ManualClock clock;
    say(1, 400);
    readUpTo(400);
    open();
    see(350, 360);
    const auto reading = *state->savedPosition();

    // The first is loaded, the others are only on the service.
    for (const int number : {390, 100, 2}) {
        jumpTo(id(number));
        EVENTUALLY(state->highlighted == id(number));
        EXPECT_EQ(target(), center(id(number)));
        EXPECT_TRUE(state->history().message(id(number)));
        EXPECT_EQ(state->passage.value() != nullptr, number < 300);
        clock.advance(1200ms);
        EVENTUALLY(!jump);
        EXPECT_EQ(state->jumpTarget.value(), "");
        EXPECT_EQ(state->highlighted.value(), "");
        EXPECT_TRUE(state->canGoBack);
        see(number, number);
    }
    state->goBack();
    EXPECT_EQ(target(), top(reading.message, reading.inset));
    EXPECT_FALSE(state->passage.value());
    EXPECT_FALSE(state->canGoBack);
}

TEST_F(TranscriptStateTest, GoesBackToTheEndAfterAJump) {
    ManualClock clock;
    say(1, 400);
    readUpTo(400);
    open();
    see(390, 400);
    const auto visit = [&](int number) {
        jumpTo(id(number));
        EVENTUALLY(state->highlighted == id(number));
        see(number, std::min(number + 10, 400));
        clock.advance(1200ms);
        EVENTUALLY(!jump);
        return state->canGoBack.value();
    };
    EXPECT_TRUE(visit(2));
    EXPECT_TRUE(visit(370));
    state->goBack();
    EXPECT_EQ(target(), bottom);
    EXPECT_FALSE(state->passage.value());
    EXPECT_FALSE(state->canGoBack);
    see(390, 400);

    EXPECT_FALSE(visit(395)) << "The end is still in sight.";
    // Scrolling back to the end by hand.
    EXPECT_TRUE(visit(370));
    see(390, 400);
    EXPECT_FALSE(state->canGoBack);
}

TEST_F(TranscriptStateTest, LoadsOlderMessagesAfterAJump) {
    ManualClock clock;
    say(1, 300);
    readUpTo(300);
    open();
    const auto first = state->rows().front()->content.displayText().toInt();
    jumpTo(id(first));
    EVENTUALLY(state->highlighted == id(first));
    // The list reports its position only once.
    see(first, first + 5);
    EXPECT_FALSE(state->shouldLoadOlder);
    clock.advance(1200ms);
    EVENTUALLY(!jump);
    EXPECT_TRUE(state->shouldLoadOlder);
}

TEST_F(TranscriptStateTest, SaysWhyAJumpFails) {
    say(1, 300);
    readUpTo(300);
    open();
    QStringList missed;
    QObject::connect(state.get(), &TranscriptState::jumpFailed, [&](const QString& id) { missed += id; });
    jumpTo("gone");
    EVENTUALLY(!jump);
    EXPECT_EQ(state->jumpError.value(), "The original message is unavailable.");
    EXPECT_EQ(state->jumpTarget.value(), "");

    nora.service.server.fault("GET", "/api/v1/messages/{message}", {.kind = Fault::refused, .status = 503});
    jumpTo(id(2));
    EVENTUALLY(!jump);
    EXPECT_EQ(state->jumpError.value(), "Offline");
    jumpTo(id(300));
    EXPECT_EQ(state->jumpError.value(), "");
}

TEST_F(TranscriptStateTest, JumpsToStoredMessagesDuringAnOutage) {
    say(1, 400);
    readUpTo(400);
    open();
    for (int page = 0; page < 2; ++page)
        await(chat->historySync.load({.older = true}));
    for (const auto* route : {messagesRoute, "/api/v1/messages/{message}"})
        nora.service.server.fault("GET", route, {.kind = Fault::refused, .status = 503});
    open();
    jumpTo(id(110));
    EVENTUALLY(state->highlighted == id(110));
    jumpTo(id(50));
    EVENTUALLY(state->jumpError == "Offline");
}

TEST_F(TranscriptStateTest, JumpsToAMessageOfAClosingPageDuringAnOutage) {
    say(1, 400);
    readUpTo(400);
    open();
    auto seen = await(HistoryPassage::older(chat.get(), QString::number(150)));
    for (const auto* route : {messagesRoute, "/api/v1/messages/{message}"})
        nora.service.server.fault("GET", route, {.kind = Fault::refused, .status = 503});
    state->jumpTarget = id(100);
    seen.reset();
    jump = scope.start(state->jump());
    EVENTUALLY(state->highlighted == id(100));
}

TEST_F(TranscriptStateTest, JumpsToNewMessages) {
    const auto arrive = [&](int number, bool known) {
        say(number, number);
        if (known)
            chat->historySync.updateFromInbox(row());
        jumpTo(id(number));
        EVENTUALLY(state->highlighted == id(number));
        EXPECT_TRUE(chat->history.loaded().message(id(number)));
    };
    say(1, 5);
    open();
    arrive(6, true);
    arrive(7, false);
    say(8, 300);
    open();
    arrive(301, true);
    arrive(302, false);
}

TEST_F(TranscriptStateTest, AJumpWaitsForRunningLoads) {
    say(1, 5);
    open();
    // The chat is completely loaded. Then a notification leads to a message that has just arrived.
    say(6, 6);
    state = std::make_unique<TranscriptState>();
    state->conversation = chat.get();
    jumpTo(id(6));
    const auto running = scope.start(opening());
    EVENTUALLY(state->highlighted == id(6));
    EXPECT_EQ(state->jumpError.value(), "");
    EVENTUALLY(!running);
}

TEST_F(TranscriptStateTest, ShowsOlderMessagesInSteps) {
    say(1, 250);
    readUpTo(250);
    open();
    const auto first = [&] {
        return state->rows()[state->window.value().start(state->rows())]->content.displayText().toInt();
    };
    const auto reachStart = [&] {
        see(first(), first() + 5);
        EXPECT_TRUE(state->shouldLoadOlder);
        state->requestOlderPage();
        EXPECT_FALSE(state->shouldLoadOlder);
    };
    EXPECT_EQ(first(), 211);
    reachStart();
    EXPECT_EQ(first(), 179);
    reachStart();
    EXPECT_EQ(first(), 151);
    reachStart();
    EVENTUALLY(first() == 119);
    EXPECT_EQ(chat->history.rows().size(), 200u);

    // After an error, only the user can continue.
    for (int step = 0; step < 3; ++step)
        reachStart();
    EXPECT_EQ(first(), 51);
    nora.service.server.fault("GET", messagesRoute, {.kind = Fault::refused, .status = 500});
    reachStart();
    EVENTUALLY(!chat->historySync.error.value().isEmpty());
    runReadyTasks();
    nora.service.server.removeFault("GET", messagesRoute);
    reachStart();
    EXPECT_FALSE(chat->historySync.loading);
    state->loadOlder();
    EVENTUALLY(first() == 19);
}

TEST_F(TranscriptStateTest, RequestsNothingWhileOlderMessagesAreLoading) {
    ManualClock clock;
    say(1, 400);
    readUpTo(400);
    open();
    jumpTo(id(100));
    EVENTUALLY(state->highlighted == id(100));
    clock.advance(1200ms);
    EVENTUALLY(!jump);
    nora.service.server.fault("GET", messagesRoute, {.kind = Fault::held});
    const auto held = state->rows().size();
    // Scrolling near the start reports it again and again.
    const auto scrollUp = [&] {
        const auto& rows = state->rows();
        const auto first = rows[state->window.value().start(rows)]->content.displayText().toInt();
        see(first + 1, first + 5);
        see(first, first + 5);
        ASSERT_TRUE(state->shouldLoadOlder);
        state->requestOlderPage();
        runReadyTasks();
    };
    while (!state->passage.value()->loading)
        scrollUp();
    scrollUp();
    EXPECT_FALSE(state->shouldLoadOlder);
    nora.service.server.removeFault("GET", messagesRoute);
    EVENTUALLY(state->rows().size() > held);
}

TEST_F(TranscriptStateTest, SkipsPagesOfInvisibleMessages) {
    say(1, 60);
    work(250);
    say(61, 100);
    readUpTo(350);
    open();
    EXPECT_EQ(state->rows().size(), 40u);
    const auto goOn = [&](size_t rows) {
        // The list reports its position only once, because the following pages don't change what it shows.
        see(int(100 - state->rows().size() + 1), 70);
        EVENTUALLY(
            (state->shouldLoadOlder ? state->requestOlderPage() : void(), state->rows().size() == rows));
        runReadyTasks();
    };
    goOn(50);
    goOn(100);

    // The newest pages, too, can contain nothing but invisible messages.
    work(150);
    open();
    EXPECT_FALSE(state->rows().empty());
    EXPECT_EQ(target(), bottom);
}

TEST_F(TranscriptStateTest, StopsLoadingWhenACursorRepeats) {
    say(1, 1);
    nora.service.server.fault("GET", messagesRoute,
                              {.kind = Fault::refused,
                               .status = 200,
                               .body = R"({"messages": [], "has_more": true, "cursor": "7"})"});
    open();
    EXPECT_EQ(nora.service.server.requests("GET", messagesRoute).size(), 2u);
    EXPECT_EQ(chat->historySync.error.value(), "Unexpected response. Try again.");
}

TEST_F(TranscriptStateTest, OpensAlthoughItsHistoryIsClearedDuringTheLoad) {
    say(1, 300);
    readUpTo(300);
    saved = ReadingPosition{id(20), 0};
    openScreen();
    nora.service.server.fault("GET", "/api/v1/messages/{message}", {.kind = Fault::held});
    const auto running = scope.start(opening());
    EVENTUALLY(!nora.service.server.requests("GET", "/api/v1/messages/{message}").empty());
    chat->historySync.applyClear(chat->history.loaded().clearPage(150));
    nora.service.server.removeFault("GET", "/api/v1/messages/{message}");
    EVENTUALLY(!running);
    EXPECT_EQ(target(), bottom);
}
