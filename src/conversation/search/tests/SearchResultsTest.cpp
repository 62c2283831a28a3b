#include "SearchResults.h"

#include "ChatHistory.h"
#include "SearchHit.h"
#include "SearchScope.h"
#include "StoreTest.h"

using namespace Qt::StringLiterals;

namespace {

const QByteArray messageSearch = "/api/v1/messages/search";
const QByteArray chatSearch = "/api/v1/conversations/search";

class SearchResultsTest : public StoreTest {
protected:
    SearchResultsTest() { await(store->inbox.load({})); }

    /// Runs the task, and skips the delay after typing.
    void load(Task<> work) {
        TaskScope scope;
        const auto running = scope.start(std::move(work));
        runReadyTasks();
        clock.advance(220ms);
        EVENTUALLY(!running.isRunning());
    }
    void loadMessages(const HistoryQuery& query) { load(results->loadMessages(query, inbox)); }
    QStringList found() const {
        QStringList texts;
        for (const auto& message : results->matches.value())
            texts.append(message->preview());
        return texts;
    }
    QStringList chats() const {
        QStringList names;
        for (const auto& match : results->overview.value())
            names.append(match.conversation.title + ' ' + match.matchType + ' ' +
                         QString::number(match.messageCount));
        return names;
    }
    void fault(const QByteArray& route, int status) {
        server().fault("GET", route, {.kind = service::Fault::refused, .status = status, .times = 1});
    }

    std::shared_ptr<SearchResults> results = std::make_shared<SearchResults>();
    const SearchScope inbox{store};
};

} // namespace

TEST_F(SearchResultsTest, FindsMessagesOnThisComputer) {
    nora.service.say(hana, "hana", u"See you at the café, Omar"_s);
    nora.service.say(hana, "hana", "The Cafe is closed");
    const auto gone = nora.service.say(hana, "hana", "No cafe");
    nora.service.say(omar, "omar", "Which cafe?");
    await(store->inbox.load({}));
    open(hana);
    open(omar);
    nora.service.chats.recall(*nora.service.world.messages.find(gone));
    await(store->retainedConversation(hana)->historySync.load({}));

    await(results->local({.text = "CAFE "}, inbox));
    EXPECT_EQ(found(), QStringList({"Which cafe?", "The Cafe is closed", u"See you at the café, Omar"_s}));
    EXPECT_EQ(chats(), QStringList({"Omar message 1", "Hana message 2"}));
    // The words can be in any order.
    await(results->local({.text = "omar see"}, inbox));
    EXPECT_EQ(found(), QStringList({u"See you at the café, Omar"_s}));
    await(results->local({.text = "omar"}, inbox));
    EXPECT_EQ(chats(), QStringList({"Omar name 0", "Hana message 1"}));

    const SearchScope chat(store, store->retainedConversation(omar).get());
    await(results->local({.text = "cafe"}, chat));
    EXPECT_EQ(found(), QStringList({"Which cafe?"}));
}

TEST_F(SearchResultsTest, FindsWordsOfEveryScript) {
    const struct {
        QString said, wanted;
    } cases[] = {
        {u"Le café ferme à cinq heures"_s, "CAFE"},
        {u"The quarterly reports are ready"_s, "port"},
        {u"我们明天早上在车站见"_s, u"明天"_s},
        {u"أراك غدا في المحطة"_s, u"المحطة"_s},
        {u"Увидимся на вокзале"_s, u"ВОКЗАЛ"_s},
        {u"All done 🎉 and sent"_s, u"🎉"_s},
        {"Run this:\n```\nfor (auto& [id, row] : rows_by_id) {}\n```", "rows_by_id)"},
        {"Or https://example.com/a?b=7%25", "b=7%"},
    };
    for (const auto& [said, wanted] : cases)
        nora.service.say(hana, "hana", said);
    await(store->inbox.load({}));
    open(hana);
    // After a restart, the messages are only on the disk.
    store = &nora.restart().get<ChatStore>();
    await(store->inbox.load({}));
    const SearchScope everywhere(store);
    for (const auto& [said, wanted] : cases) {
        const auto here = std::make_shared<SearchResults>(), there = std::make_shared<SearchResults>();
        await(here->local({.text = wanted}, everywhere));
        load(there->loadMessages({.text = wanted}, everywhere));
        EXPECT_EQ(here->matches.value().size(), 1) << qPrintable(wanted);
        EXPECT_EQ(there->matches.value().size(), 1) << qPrintable(wanted);
    }
}

TEST_F(SearchResultsTest, FindsTheTranscriptOfACall) {
    const QJsonObject fragment{{"speaker", "user"}, {"delta", "Is there a quiet carriage?"}, {"start_ms", 0}};
    nora.service.chats.post(
        *nora.service.world.chats.find(hana),
        {.author = nora.service.id("nora"),
         .content = {{"content_type", "voice_transcript"}, {"session_id", "a"}, {"fragment", fragment}}});
    await(store->inbox.load({}));
    open(hana);
    await(results->local({.text = "carriage"}, inbox));
    const auto hits = SearchHit::ofMessages(results->matches, results->conversations);
    ASSERT_EQ(hits.size(), 1);
    EXPECT_EQ(hits.front().preview, "Is there a quiet carriage?");
}

TEST_F(SearchResultsTest, LoadsFurtherPagesFromTheService) {
    for (int number = 0; number < 60; ++number)
        nora.service.say(hana, "hana", QString("Hello %1").arg(number));
    loadMessages({.text = "hello"});
    EXPECT_EQ(found().size(), 50);
    EXPECT_EQ(found().first(), "Hello 59");
    EXPECT_TRUE(results->before.value());
    // Results of this computer are ignored from now on.
    await(results->local({.text = "hello"}, inbox));
    EXPECT_EQ(found().size(), 50);

    fault(messageSearch, 503);
    loadMessages({.text = "hello"});
    EXPECT_EQ(results->error.value(), "Offline");
    EXPECT_EQ(found().size(), 50);
    loadMessages({.text = "hello"});
    EXPECT_EQ(results->error.value(), "");
    EXPECT_EQ(found().size(), 61);
    EXPECT_EQ(found().last(), "Hello");
    EXPECT_FALSE(results->before.value());
}

TEST_F(SearchResultsTest, StartsAgainAfterARejectedPage) {
    for (int number = 0; number < 60; ++number)
        nora.service.say(hana, "hana", "Hello");
    loadMessages({.text = "hello"});
    fault(messageSearch, 400);
    loadMessages({.text = "hello"});
    EXPECT_EQ(results->error.value(), "Broken for a test.");
    EXPECT_TRUE(found().isEmpty());
    loadMessages({.text = "hello"});
    EXPECT_EQ(found().size(), 50);
}

TEST_F(SearchResultsTest, FindsMessagesOfChatsThatAreNotInTheLoadedInbox) {
    auto rows = store->inbox.chats.value();
    erase_if(rows, [&](const Chat& chat) { return chat.conversationId == hana; });
    store->inbox.chats = rows;
    loadMessages({.text = "hello"});
    EXPECT_EQ(found(), QStringList({"Hello"}));
    ASSERT_TRUE(results->conversations.find(hana));
    EXPECT_EQ(results->conversations.find(hana)->title, "Hana");
}

TEST_F(SearchResultsTest, ResultsOfTheServiceReplaceLocalOnes) {
    nora.service.say(omar, "omar", "Hana is here");
    await(results->local({.text = "hana"}, inbox));
    EXPECT_EQ(chats(), QStringList({"Hana name 0"}));
    load(results->loadOverview("hana", store->session));
    EXPECT_EQ(chats(), QStringList({"Hana name 0", "Omar message 1"}));

    fault(chatSearch, 503);
    load(results->loadOverview("hana", store->session));
    EXPECT_EQ(chats().size(), 2);
    EXPECT_EQ(results->error.value(), "Offline");
}

TEST_F(SearchResultsTest, SendsNoRequestWhileTheUserIsTyping) {
    TaskScope scope;
    const auto early = scope.start(results->loadMessages({.text = "he"}, inbox));
    runReadyTasks();
    clock.advance(200ms);
    early.cancel();
    EVENTUALLY(!early.isRunning());
    EXPECT_FALSE(results->loading);
    EXPECT_EQ(results->error.value(), "");
    loadMessages({.text = "  "});
    EXPECT_EQ(requests(messageSearch), 0);
}

TEST_F(SearchResultsTest, ListsAllPossibleSenders) {
    const auto names = [](const SearchScope& scope, const std::optional<MessageFilters::Sender>& chosen) {
        QStringList names;
        for (const auto& sender : scope.senders(chosen))
            names.append(sender.name);
        return names;
    };
    EXPECT_EQ(names(inbox, {}), QStringList({"Hana", "Me", "Omar"}));
    EXPECT_EQ(names(inbox, MessageFilters::Sender{"gone", "anna 10"}),
              QStringList({"anna 10", "Hana", "Me", "Omar"}));
    EXPECT_EQ(names(inbox, MessageFilters::Sender{store->session.account.id, "Nora"}),
              QStringList({"Hana", "Me", "Omar"}));
    const auto conversation = open(hana);
    EXPECT_EQ(names(SearchScope(store, conversation.get()), {}), QStringList({"Hana", "Me"}));
    conversation->accessDenied = true;
    EXPECT_EQ(names(SearchScope(store, conversation.get()), {}), QStringList({"Me"}));
}
