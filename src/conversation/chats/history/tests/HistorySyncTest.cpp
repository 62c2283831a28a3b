#include "ChatJumps.h"
#include "ConversationTest.h"
#include "Membership.h"

using service::Fault;

using HistorySyncTest = ConversationTest;

TEST_F(HistorySyncTest, LoadsOlderPagesAndClosesGaps) {
    say(1, 250);
    auto chat = open();
    await(chat->historySync.load({}));
    EXPECT_EQ(chat->history.rows().size(), 100u);
    await(chat->historySync.load({.older = true}));
    await(chat->historySync.load({.older = true}));
    EXPECT_EQ(texts(*chat).front(), "1");
    EXPECT_FALSE(chat->history.loaded().cursor);

    say(251, 480);
    await(chat->historySync.load({}));
    EXPECT_EQ(chat->history.rows().size(), 480u);
    EXPECT_EQ(texts(*chat).last(), "480");
}

TEST_F(HistorySyncTest, LoadsHistoriesWithHugeMessages) {
    say(1, 15);
    for (const int large : {2, 4, 12})
        nora.service.chats.change(message(ids[large]), [](service::Message& message) {
            message.metadata["anything"] = QString(23'000'000, 'a');
        });
    auto chat = open();
    await(chat->historySync.load({}));
    EXPECT_EQ(texts(*chat).last(), "15");
    await(chat->historySync.load({.older = true}));
    EXPECT_EQ(texts(*chat).front(), "1");
}

TEST_F(HistorySyncTest, ShowsStoredMessagesWithoutTheService) {
    say(1, 3);
    auto chat = open();
    await(chat->historySync.load({}));
    nora.service.server.fault("GET", "/api/v1/conversations/{id}/messages",
                              {.kind = Fault::refused, .status = 503});
    await(chat->historySync.load({}));
    EXPECT_TRUE(chat->historySync.offline());
    EXPECT_EQ(chat->historySync.error.value(), "Offline. Unsent changes stay in this chat.");
    EXPECT_EQ(texts(*chat), (QStringList{"1", "2", "3"}));
    nora.service.server.removeFault("GET", "/api/v1/conversations/{id}/messages");
    await(chat->historySync.load({}));
    EXPECT_FALSE(chat->historySync.offline());
}

TEST_F(HistorySyncTest, LoadsNewMessagesAfterAnOlderPageHasFailed) {
    say(1, 150);
    auto chat = open();
    await(chat->historySync.load({}));
    nora.service.server.fault("GET", "/api/v1/conversations/{id}/messages",
                              {.kind = Fault::refused, .status = 503, .times = 1});
    say(151, 151);
    TaskScope view;
    const auto older = view.start(chat->historySync.load({.older = true}));
    const auto newer = view.start(chat->historySync.load({}));
    EVENTUALLY(!older && !newer);
    EXPECT_EQ(texts(*chat).last(), "151");
    EXPECT_FALSE(chat->historySync.offline());
}

TEST_F(HistorySyncTest, DetectsChangesDuringAnOutage) {
    ManualClock clock;
    say(1, 150);
    auto chat = open();
    await(chat->historySync.load({}));
    await(chat->historySync.load({.older = true}));
    nora.service.chats.change(
        message(ids[4]), [](service::Message& message) { message.content = service::textContent("five"); });
    await(chat->historySync.load({.recheck = true}));
    clock.advance(350ms);
    EVENTUALLY(texts(*chat)[4] == "five");
}

TEST_F(HistorySyncTest, DoesNotRestoreAMessageRemovedDuringALoad) {
    say(1, 3);
    auto chat = open();
    await(chat->historySync.load({}));
    auto& server = nora.service.server;
    server.fault("GET", "/api/v1/conversations/{id}/messages", {.kind = Fault::held});
    TaskScope view;
    const auto loading = view.start(chat->historySync.load({}));
    EVENTUALLY(server.requests("GET", "/api/v1/conversations/{id}/messages").size() == 2);
    chat->history.remove(ids[1]);
    server.removeFault("GET", "/api/v1/conversations/{id}/messages");
    EVENTUALLY(!loading);
    EXPECT_EQ(texts(*chat), (QStringList{"1", "3"}));
}

TEST_F(HistorySyncTest, StartsAgainAtTheNewestPageAfterRejoining) {
    say(1, 250);
    auto chat = open();
    await(chat->historySync.load({}));
    comeBack();
    await(chat->historySync.load({.older = true}));
    EXPECT_EQ(chat->history.loaded().membership, "the second stay");
    EXPECT_EQ(texts(*chat).size(), 100);
    EXPECT_EQ(texts(*chat).last(), "250");
}

TEST_F(HistorySyncTest, IgnoresARefusalFromBeforeRejoining) {
    say(1, 3);
    auto chat = open();
    await(chat->historySync.load({}));
    nora.service.server.fault("GET", "/api/v1/conversations/{id}/messages",
                              {.kind = Fault::refused, .status = 404, .times = 1});
    nora.service.server.fault("GET", "/api/v1/conversations/{id}", {.kind = Fault::refused, .status = 404});
    TaskScope view;
    const auto loading = view.start(chat->historySync.load({}));
    const auto asking = view.start([&]() -> Task<> { co_await chat->membership.loadDetails(false); });
    runReadyTasks();
    comeBack();
    chat->historySync.updateFromInbox(row());
    EVENTUALLY(!loading && !asking);
    EXPECT_FALSE(chat->accessDenied);
    EXPECT_EQ(texts(*chat), (QStringList{"1", "2", "3"}));
}

TEST_F(HistorySyncTest, ContinuesALoadWhoseViewWasClosed) {
    say(1, 1);
    auto chat = open();
    nora.service.server.fault("GET", "/api/v1/conversations/{id}/messages", {.kind = Fault::held});
    {
        TaskScope view;
        view.start(chat->historySync.load({}));
        EVENTUALLY(nora.service.server.requests("GET", "/api/v1/conversations/{id}/messages").size() == 1);
    }
    nora.service.server.removeFault("GET", "/api/v1/conversations/{id}/messages");
    EVENTUALLY(texts(*chat).size() == 1);
}

TEST_F(HistorySyncTest, ClearsItsHistory) {
    say(1, 3);
    auto chat = open();
    await(chat->historySync.load({}));
    await(chat->historySync.clearHistory(await(chat->historySync.prepareClear())));
    EXPECT_TRUE(chat->history.rows().empty());
    say(4, 4);
    await(chat->historySync.load({}));
    EXPECT_EQ(texts(*chat), QStringList{"4"});
}

TEST_F(HistorySyncTest, LearningOfAnEarlierClearKeepsPendingJumps) {
    say(1, 4);
    const auto clear = [&](qint64 through) {
        nora.service.chats.clear(*nora.service.world.chats.find(conversation), nora.service.id("nora"),
                                 through);
    };
    clear(1);
    auto chat = open();
    auto& jump = chat->get<ChatJumps>().pendingMainJump;
    jump = ids[3];
    await(chat->historySync.load({}));
    EXPECT_EQ(jump, ids[3]);
    clear(2);
    await(chat->historySync.load({}));
    EXPECT_EQ(jump, ids[3]);
    EXPECT_EQ(texts(*chat), (QStringList{"3", "4"}));
}

TEST_F(HistorySyncTest, AnUnchangedPageNotifiesNobody) {
    say(1, 50);
    auto chat = open();
    await(chat->historySync.load({}));
    int reads = 0;
    const QProperty<size_t> count([&] {
        ++reads;
        return chat->history.rows().size();
    });
    await(chat->historySync.load({}));
    EXPECT_EQ(reads, 1);
    say(51, 51);
    await(chat->historySync.load({}));
    EXPECT_EQ(reads, 2);
}

TEST_F(HistorySyncTest, StopsIfTheHistoryKeepsChanging) {
    say(1, 250);
    auto chat = open();
    await(chat->historySync.load({}));
    const ChatMessage newest{.messageId = "new", .conversationId = conversation, .sequenceId = 900};
    const auto stay = *chat->history.loaded().membership;
    int asked = 0;
    nora.service.server.route(
        "GET", "/api/v1/conversations/{id}/messages", [&](const service::Request&, service::Reply reply) {
            reply.json(QJsonObject{{"messages", QJsonArray{toJson(newest, Keys::snakeCase)}},
                                   {"has_more", true},
                                   {"cursor", "900"},
                                   {"history_membership_id", ++asked % 2 ? stay : "another"}});
        });
    await(chat->historySync.load({}));
    EXPECT_LT(asked, 6);
    EXPECT_EQ(chat->historySync.error.value(), "Unexpected response. Try again.");
}
