#include "ApiClient.h"

using namespace std::chrono_literals;

namespace {

QJsonObject sending(const QString& text, const QJsonObject& more = {}) {
    QJsonObject body{{"request_id", service::newId().toUpper()}, {"content", service::textContent(text)}};
    for (auto entry = more.begin(); entry != more.end(); ++entry)
        body[entry.key()] = entry.value();
    return body;
}

std::vector<QString> titles(const ApiClient::Answer& page) {
    std::vector<QString> titles;
    for (const QJsonValue row : page["items"].toArray())
        titles.push_back(row["title"].toString());
    return titles;
}

} // namespace

TEST(Inbox, IsPagedWithPinnedChatsFirst) {
    Service service;
    ApiClient nora(service, "nora");
    for (const auto* name : {"Aya", "Ben", "Cleo", "Dan"})
        service.say(service.direct("nora", name), name, "Hello");
    const auto chat = service.direct("nora", "Ben");
    EXPECT_EQ(nora.patch("/conversations/" + chat + "/settings", {{"pinned", true}})["user_id"],
              service.id("nora"));
    service.direct("paul", "nora");

    const auto first = nora.get("/conversations/inbox?folder=inbox&limit=2");
    EXPECT_THAT(titles(first), testing::ElementsAre("Ben", "Dan"));
    const auto cursor = QUrl::toPercentEncoding(first["cursor"].toString());
    const auto second = nora.get("/conversations/inbox?folder=inbox&limit=3&cursor=" + cursor);
    EXPECT_THAT(titles(second), testing::ElementsAre("Cleo", "Aya"));
    EXPECT_EQ(second["has_more"], false);
}

TEST(Inbox, CountsUnreadMessagesFromOthers) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana");
    ChannelClient channel(service, hana);
    const auto chat = service.direct("nora", "hana");
    const auto first = service.say(chat, "hana", "One");
    service.say(chat, "hana", "Two");
    const auto row = [&] { return nora.get("/conversations/inbox")["items"][0]; };
    EXPECT_EQ(row()["unread_count"], 2);
    EXPECT_EQ(row()["unread_after_seq"], 0);
    EXPECT_EQ(row()["last_message_preview"], "Two");
    // Simulates a message that was written before the others arrived, but took long to send.
    nora.post("/conversations/" + chat + "/messages", sending("Good night!"));
    EXPECT_EQ(row()["unread_count"], 2);

    nora.post("/user-conversations/" + chat + "/read", {{"message_id", first}});
    EXPECT_EQ(row()["unread_count"], 1);
    EXPECT_EQ(channel.receive("message.read")["payload"]["message_id"], first);
    EXPECT_EQ(hana.get("/messages/" + first + "/status")["read_by"][0]["user_id"], service.id("nora"));
    EXPECT_EQ(nora.get("/user-conversations/unread-count")["unread_count"], 1);
    nora.post("/user-conversations/read-all");
    EXPECT_EQ(row()["unread_count"], 0);
    nora.patch("/users/me/settings", {{"show_read_receipts", false}});
    EXPECT_EQ(hana.get("/messages/" + first + "/status")["read_by"], QJsonArray());
}

TEST(Messages, AreStoredOnceAndSentToAllDevices) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana");
    ChannelClient phone(service, nora), other(service, hana);
    const auto chat = service.group("Book club", {"nora", "hana"});
    const auto body =
        sending("Chapter *nine*", {{"mentions", QJsonArray{QJsonObject{{"user_id", service.id("hana")}}}}});
    const auto sent = nora.post("/conversations/" + chat + "/messages", body);
    EXPECT_EQ(sent["request_id"], body["request_id"]);
    EXPECT_EQ(nora.post("/conversations/" + chat + "/messages", body)["message_id"], sent["message_id"]);
    for (auto* device : {&phone, &other}) {
        const auto event = device->receive("message.created")["payload"];
        EXPECT_EQ(event["conversation_id"], chat);
        EXPECT_EQ(event["message"]["message_id"], sent["message_id"]);
    }
    EXPECT_EQ(service.chats.history(chat).size(), 1);
    EXPECT_EQ(hana.get("/conversations/inbox?mentions=true")["items"].toArray().size(), 1);
}

TEST(Messages, AreRefusedIfInvalid) {
    Service service;
    ApiClient nora(service, "nora"), paul(service, "paul");
    const auto chat = service.direct("nora", "hana");
    const auto path = "/conversations/" + chat + "/messages";
    const auto unknown = service::newId();
    const QJsonObject unsent{{"type", "image"}, {"media_id", unknown}, {"url", "https://example.com/a.png"}};
    EXPECT_EQ(nora.post(path, sending("Hi", {{"parent_id", unknown}})).status, 404);
    EXPECT_EQ(nora.post(path, sending("Hi", {{"reply_to", unknown}})).status, 400);
    const QJsonObject invented{{"live_location", QJsonObject{{"share_id", unknown}}}};
    EXPECT_EQ(nora.post(path, sending("Hi", {{"metadata", invented}})).status, 400);
    EXPECT_EQ(
        nora.post(path, sending("Hi", {{"mentions", QJsonArray{QJsonObject{{"user_id", unknown}}}}})).status,
        400);
    EXPECT_EQ(nora.post(path, sending("", {{"content", QJsonObject{{"content_type", "text"},
                                                                   {"parts", QJsonArray{unsent}}}}}))
                  .status,
              400);
    EXPECT_EQ(paul.post(path, sending("Hi")).status, 404);
    EXPECT_EQ(paul.get(path).status, 404);
    EXPECT_TRUE(service.chats.history(chat).empty());
}

TEST(Messages, PagesJoinWithoutGaps) {
    Service service;
    ApiClient nora(service, "nora");
    const auto chat = service.direct("nora", "hana");
    for (int number = 1; number <= 25; ++number)
        service.say(chat, "hana", QString::number(number));
    const auto path = "/conversations/" + chat + "/messages";
    const auto sequences = [](const QJsonArray& messages) {
        std::vector<int> numbers;
        for (const QJsonValue message : messages)
            numbers.push_back(message["sequence_id"].toInt());
        return numbers;
    };
    const auto newest = nora.get(path + "?limit=10");
    EXPECT_THAT(sequences(newest["messages"].toArray()),
                testing::ElementsAre(16, 17, 18, 19, 20, 21, 22, 23, 24, 25));
    const auto older = nora.get(path + "?limit=100&before_seq=" + newest["cursor"].toString());
    EXPECT_EQ(sequences(older["messages"].toArray()).back(), 15);
    EXPECT_EQ(older["has_more"], false);
    EXPECT_THAT(sequences(nora.get(path + "/since?after_seq=22&limit=2").list()),
                testing::ElementsAre(23, 24));

    const auto details = nora.get("/conversations/" + chat);
    nora.post("/conversations/" + chat + "/history/clear",
              {{"history_membership_id", details["history_membership_id"]}, {"through_sequence_id", 24}});
    const auto left = nora.get(path + "?limit=100");
    EXPECT_THAT(sequences(left["messages"].toArray()), testing::ElementsAre(25));
    EXPECT_EQ(left["history_cleared_seq"], 24);
    EXPECT_EQ(left["has_more"], false);
}

TEST(Messages, CanBeReactedToPinnedDeletedAndRecalled) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana");
    ChannelClient channel(service, hana);
    const auto chat = service.group("Book club", {"nora", "hana"});
    const auto message = service.say(chat, "nora", "Chapter nine");
    const auto path = "/conversations/" + chat + "/messages/" + message;

    EXPECT_EQ(hana.post(path + "/reactions", {{"emoji", "Nora has agreed"}}).status, 400);
    hana.post(path + "/reactions", {{"emoji", "🎉"}});
    EXPECT_EQ(channel.receive("reaction.added")["payload"]["message_id"], message);
    EXPECT_EQ(nora.get("/messages/" + message)["reactions"]["🎉"][0], service.id("hana"));
    hana.remove(path + "/reactions?emoji=" + QUrl::toPercentEncoding("🎉"));
    EXPECT_EQ(nora.get("/messages/" + message)["reactions"], QJsonObject());

    EXPECT_EQ(hana.post(path + "/pin").status, 403);
    EXPECT_EQ(nora.post(path + "/pin").status, 200);
    EXPECT_EQ(hana.get("/conversations/" + chat + "/messages/pinned")["messages"][0]["message_id"], message);

    EXPECT_EQ(hana.remove(path).status, 200);
    EXPECT_EQ(hana.get("/messages/" + message).status, 404);
    EXPECT_EQ(nora.get("/messages/" + message).status, 200);

    EXPECT_EQ(hana.post(path + "/recall").status, 404);
    EXPECT_EQ(nora.post(path + "/recall")["content"]["content_type"], "recalled");
    const auto late = service.say(chat, "nora", "Too late");
    service.world.advance(121s);
    EXPECT_EQ(nora.post("/conversations/" + chat + "/messages/" + late + "/recall").status, 409);
}

TEST(Messages, FilesAreUploadedFirst) {
    Service service;
    ApiClient nora(service, "nora");
    const auto chat = service.direct("nora", "hana");
    const QByteArray form = "--b\r\nContent-Disposition: form-data; name=\"file\"; filename=\"notes.txt\"\r\n"
                            "Content-Type: text/plain\r\n\r\nline\r\n--b\r\n--b--\r\n";
    const auto file = nora.send("POST", "/api/v1/media/file?conversation_id=" + chat, form,
                                "multipart/form-data; boundary=b");
    EXPECT_EQ(file["file_size"], 9);
    QJsonObject part{
        {"type", "file"}, {"media_id", file["media_id"]}, {"url", file["url"]}, {"filename", "notes.txt"}};
    const auto sent = nora.post(
        "/conversations/" + chat + "/messages",
        sending("", {{"content", QJsonObject{{"content_type", "file"}, {"parts", QJsonArray{part}}}}}));
    const auto url = sent["content"]["parts"][0]["url"].toString();
    EXPECT_EQ(nora.send("GET", QUrl(url).path(), {}, {}).body, "line\r\n--b");
    EXPECT_EQ(nora.get("/conversations/inbox")["items"][0]["last_message_preview_id"], "chats_preview_file");
}

TEST(Agents, AnswerInTheirOwnChatWhenTheyCanBeReached) {
    Service service;
    service.agents.answer = [](const auto&, const auto& question) {
        return "You said " + service::textOf(question);
    };
    service.agents.hesitation = service.agents.thinkingTime = 1ms;
    const auto atlas = service.agent("Atlas", "nora");
    ApiClient nora(service, "nora");
    ChannelClient channel(service, nora);
    const auto chat = service.direct("nora", "atlas");
    channel.send("subscribe", {{"conversation_id", chat}});
    channel.receive("subscribe");
    const auto body = sending("hello", {{"assistant_id", *atlas.assistant}, {"mode", "personal"}});

    service.agents.unreachable.insert(atlas.id);
    const auto refused = nora.post("/vyn/conversations/" + chat + "/chat", body);
    EXPECT_EQ(refused.status, 503);
    EXPECT_EQ(refused["error"]["type"], "worker_disconnected");
    service.agents.unreachable.clear();
    const auto taken = nora.post("/vyn/conversations/" + chat + "/chat", body);
    EXPECT_EQ(taken["message_id"], refused["error"]["details"]["message_id"]);
    EXPECT_EQ(taken["metadata"]["dispatch"]["status"], "queued");

    EXPECT_EQ(channel.receive("typing.started")["payload"]["user_id"], atlas.id);
    const auto reply = channel.receive("message.created")["payload"]["message"];
    EXPECT_EQ(reply["author"]["role"], "assistant");
    EXPECT_EQ(reply["metadata"]["wake_source_message_id"], taken["message_id"]);
    EXPECT_EQ(reply["content"]["parts"][0]["text"], "You said hello");
}

TEST(Search, FindsWordsInNamesAndMessages) {
    Service service;
    ApiClient nora(service, "nora");
    const auto ines = service.direct("nora", "Inês Duarte"), hana = service.direct("nora", "hana");
    service.say(ines, "nora", "The samples are here");
    const auto first = service.say(hana, "hana", "Ines has the samples");
    service.say(hana, "hana", "All of the samples!");
    service.say(service.direct("hana", "paul"), "paul", "Samples for Ines");

    const auto chats = nora.get("/conversations/search?q=ines&limit=50&offset=0")["results"];
    ASSERT_EQ(chats.toArray().size(), 2);
    EXPECT_EQ(chats[0]["match_type"], "name");
    EXPECT_EQ(chats[1]["message_count"], 1);

    const auto page = nora.get("/messages/search?q=samples%20the&limit=1&conversation_id=" + hana);
    EXPECT_EQ(page["has_more"], true);
    const auto before = page["results"][0]["message"]["created_at"].toString();
    const auto rest = nora.get("/messages/search?q=samples&conversation_id=" + hana + "&before=" + before);
    ASSERT_EQ(rest["results"].toArray().size(), 1);
    EXPECT_EQ(rest["results"][0]["message"]["message_id"], first);
}
