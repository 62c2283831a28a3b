#include "Quotes.h"
#include "ChatDraft.h"
#include "ConversationTest.h"

using service::Fault;

using QuotesTest = ConversationTest;

TEST_F(QuotesTest, KeepsAQuotedMessageThatLeavesTheLoadedHistory) {
    Conversation chat(Chat{.conversationId = "c"}, nora.session());
    const auto show = [&](qint64 sequence) {
        const ChatMessage message{
            .messageId = QString::number(sequence), .conversationId = "c", .sequenceId = sequence};
        chat.historySync.merge({.messages = {message}, .hasMore = true, .cursor = QString::number(sequence)},
                               false, Clock::date());
    };
    show(10);
    chat.draft.chooseQuote(&*chat.history.loaded().messages.front());
    show(300);
    show(600);
    EXPECT_FALSE(chat.history.loadedMessage("10"));
    EXPECT_TRUE(chat.draft.quote());
}

TEST_F(QuotesTest, RemovesTheQuoteOfADeletedMessage) {
    Conversation chat(Chat{.conversationId = "c"}, nora.session());
    const auto show = [&](std::initializer_list<qint64> sequences) {
        HistoryPage page;
        for (const auto sequence : sequences)
            page.messages.push_back(ChatMessage{
                .messageId = QString::number(sequence), .conversationId = "c", .sequenceId = sequence});
        chat.historySync.merge(page, false, Clock::date());
    };
    for (const qint64 deleted : {1, 2}) {
        show({1, 2, 3});
        chat.draft.chooseQuote(&**chat.history.loadedMessage(QString::number(deleted)));
        EXPECT_TRUE(chat.draft.quote());
        show({deleted == 1 ? 2 : 1, 3});
        EXPECT_FALSE(chat.draft.quote()) << deleted;
    }
}

TEST_F(QuotesTest, LoadsAQuotedMessageOnce) {
    say(1, 150);
    auto chat = open();
    await(chat->historySync.load({}));
    auto& server = nora.service.server;
    const QByteArray route = "/api/v1/messages/{message}";
    server.fault("GET", route, {.kind = Fault::held});
    TaskScope rows;
    const auto ask = [&] { return rows.start(chat->quotes.fetch(ids[0])); };
    auto first = ask();
    const auto second = ask();
    EVENTUALLY(!server.requests("GET", route).empty());
    first.reset();
    // The pending response is older than this change of the message.
    Q_EMIT chat->history.overtaken(ids[0], nullptr);
    const auto third = ask();
    server.removeFault("GET", route);
    EVENTUALLY(!second && !third);
    EXPECT_TRUE(chat->history.original(ids[0]));
    EXPECT_EQ(server.requests("GET", route).size(), 2u);
}

TEST_F(QuotesTest, LoadsQuotedMessagesAfterAnOutage) {
    say(1, 150);
    auto chat = open();
    await(chat->historySync.load({}));
    nora.service.server.fault("GET", "/api/v1/messages/{message}",
                              {.kind = Fault::refused, .status = 503, .times = 1});
    await(chat->quotes.fetch(ids[0]));
    EXPECT_FALSE(chat->history.original(ids[0]));
    await(chat->historySync.load({}));
    EVENTUALLY(chat->history.original(ids[0]));
}
