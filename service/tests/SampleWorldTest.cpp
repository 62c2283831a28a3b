#include "SampleWorld.h"
#include "AgentAnswers.h"
#include "ApiClient.h"
#include "Chat.h"
#include "ChatDetails.h"
#include "HistoryPage.h"
#include "JsonCodecs.h"

TEST(SampleWorld, CanBeReadByTheClient) {
    Service service;
    service::populate(service);
    ApiClient elis(service, "elis");
    const auto inbox = decodeJson<InboxPage>(elis.get("/conversations/inbox").body, Keys::snakeCase);
    std::vector<std::pair<QString, qint64>> unread;
    for (const auto& chat : inbox.items) {
        unread.emplace_back(chat.title, chat.unreadCount);
        const auto path = "/conversations/" + chat.conversationId;
        EXPECT_EQ(decodeJson<ChatDetails>(elis.get(path).body, Keys::snakeCase).id, chat.conversationId);
        const auto page =
            decodeJson<HistoryPage>(elis.get(path + "/messages?limit=100").body, Keys::snakeCase);
        for (const auto& message : page.messages)
            EXPECT_NE(message->content.contentType, "unavailable") << "a message that the client can't read";
    }
    using testing::Pair;
    EXPECT_THAT(unread,
                testing::ElementsAre(Pair("Launch week", 0), Pair("Atlas", 1), Pair("Maya Lindqvist", 0),
                                     Pair("Inês Duarte", 12), Pair("Tomás Rey", 0), Pair("Book club", 2),
                                     Pair("Lisbon trip", 23), Pair("Harbour festival", 0), Pair("Ledger", 0),
                                     Pair("Oskar Holm", 0), Pair("Hana Kato", 0)));
    EXPECT_GT(service.chats.history(inbox.items[2].conversationId).size(), 5000);
}

TEST(SampleWorld, ProvidesTheWebPagesThatTheClientOpens) {
    Service service;
    service::populate(service);
    ApiClient browser(service);
    const auto& post = service.world.posts.begin()->second;
    for (const auto& [path, status, words] :
         {std::tuple{"/p/" + post.shareId, 200, service.world.accounts.find(post.author)->name},
          {"/p/nothing", 404, "Nothing is here"},
          {"/explore/apps/table-for-us", 200, "Mini app"},
          {"/app/settings/connectors", 200, "Connectors"},
          {"/some/other/page", 404, "Nothing is here"},
          {"/api/v1/nowhere", 404, R"("Not Found")"}}) {
        const auto answer = browser.send("GET", path, {}, {});
        EXPECT_EQ(answer.status, status) << path.toStdString();
        EXPECT_THAT(answer.body.toStdString(), testing::HasSubstr(words.toStdString()));
    }
}

TEST(SampleWorld, AgentsDoNotConfuseWordsWithPartsOfOthers) {
    const auto recipe = service::answerTo("What shall we eat?");
    for (const auto* words : {"What is the weather like?", "Great!"})
        EXPECT_NE(service::answerTo(words), recipe) << words;
}

TEST(SampleWorld, GreetsNewPeopleAndAcceptsDecisions) {
    Service service;
    service::populate(service);
    ApiClient lena(service, "lena@example.com"), elis(service, "elis");
    EXPECT_EQ(lena.get("/conversations/inbox")["items"][0]["title"], "Atlas");

    const auto question = elis.get("/conversations/inbox")["items"][1]["last_message_id"].toString();
    const auto path = "/messages/" + question + "/ask/answer";
    EXPECT_EQ(elis.post(path, {{"option_id", "perhaps"}}).status, 400);
    EXPECT_EQ(elis.post(path, {{"option_id", "approve"}})["content"]["answer"]["label"], "Book them");
    EXPECT_EQ(elis.get("/messages/" + question + "/ask")["content"]["status"], "answered");
    EXPECT_EQ(elis.post(path, {{"option_id", "decline"}}).status, 409);
}
