#include "ApiClient.h"

using namespace std::chrono_literals;

namespace {

QJsonArray list(std::initializer_list<QString> texts) {
    QJsonArray list;
    for (const auto& text : texts)
        list.append(text);
    return list;
}

} // namespace

TEST(Tickles, AreForOnePersonAndAddressEachReaderDifferently) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana");
    ChannelClient channel(service, hana);
    service.world.accounts.edit(service.id("hana")).tickle = "left ear";
    const auto chat = service.group("Book club", {"nora", "hana", "paul"});
    const auto path = "/conversations/" + chat + "/messages";
    const auto tickle = [&](std::initializer_list<QString> names) {
        QJsonArray mentions;
        for (const auto& name : names)
            mentions.append(QJsonObject{{"user_id", service.id(name)}});
        return nora.post(path, {{"request_id", service::newId().toUpper()},
                                {"content", QJsonObject{{"content_type", "tickle"}}},
                                {"mentions", mentions}});
    };
    EXPECT_EQ(tickle({}).status, 400);
    EXPECT_EQ(tickle({"nora"}).status, 400);
    EXPECT_EQ(tickle({"hana", "paul"}).status, 400);
    const auto sent = tickle({"hana"});
    EXPECT_EQ(sent["content"]["target_display_name"], "Hana");
    EXPECT_EQ(sent["content"]["tickle_text"], "left ear");
    EXPECT_EQ(channel.receive("message.created")["payload"]["message"]["content"]["target_is_vyn"], false);

    const auto preview = [](ApiClient& reader) {
        return reader.get("/conversations/inbox")["items"][0]["last_message_preview"].toString();
    };
    ApiClient paul(service, "paul");
    EXPECT_EQ(preview(nora), "You tickled Hana's left ear");
    EXPECT_EQ(preview(hana), "Nora tickled your left ear");
    EXPECT_EQ(preview(paul), "Nora tickled Hana's left ear");
    EXPECT_EQ(nora.post(path + '/' + sent["message_id"].toString() + "/recall").status, 200);
}

TEST(Forwarding, CombinesSeveralMessagesIntoOne) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana");
    const auto source = service.direct("nora", "hana"), target = service.direct("nora", "paul"),
               club = service.group("Book club", {"paul", "nora"});
    const auto first = service.say(source, "nora", "One"), second = service.say(source, "hana", "Two");
    const auto path = "/conversations/" + source + "/messages/combine-forward";
    const auto combine = [&](const QJsonArray& messages, const QJsonArray& targets) {
        return nora.post(
            path, {{"request_id", "8B0F"}, {"message_ids", messages}, {"target_conversation_ids", targets}});
    };
    const auto count = [&](const QString& chat) { return service.chats.history(chat).size(); };
    EXPECT_EQ(combine(list({first}), list({target})).status, 400);
    EXPECT_EQ(combine(list({first, service.say(target, "paul", "Hi")}), list({target})).status, 404);
    service.world.chats.edit(club).metadata["only_admins_can_send"] = true;
    EXPECT_EQ(combine(list({first, second}), list({target, club})).status, 403);
    EXPECT_EQ(count(target), 1) << "no chat gets it if one of them can't";

    EXPECT_EQ(combine(list({second, first}), list({target})).status, 200);
    EXPECT_EQ(combine(list({second, first}), list({target, source})).status, 200);
    EXPECT_EQ(count(target), 2) << "a repeated request has no effect";
    const auto forwarded = *service.chats.history(source).back();
    const auto history = nora.get("/messages/" + forwarded.id)["metadata"]["chat_history"];
    EXPECT_EQ(history["items"][0]["content"]["parts"][0]["text"], "One");
    EXPECT_EQ(history["items"][1]["sender"]["display_name"], "Hana");

    nora.post(path, {{"request_id", "8B10"},
                     {"message_ids", list({first, forwarded.id})},
                     {"target_conversation_ids", list({target})}});
    const auto nested =
        ApiClient(service, "paul").get("/conversations/" + target + "/messages")["messages"][2];
    EXPECT_EQ(nested["metadata"]["chat_history"]["items"][1]["chat_history"], history);
}

TEST(Forwarding, LimitsNestedForwards) {
    Service service;
    ApiClient nora(service, "nora");
    const auto chat = service.direct("nora", "hana");
    auto first = service.say(chat, "nora", "One"), second = service.say(chat, "nora", "Two");
    const auto isTaken = [&](int number) {
        return nora.post("/conversations/" + chat + "/messages/combine-forward",
                         {{"request_id", QString::number(number)},
                          {"message_ids", list({first, second})},
                          {"target_conversation_ids", list({chat})}})
                   .status == 200;
    };
    int taken = 0;
    while (taken < 40 && isTaken(taken)) {
        first = std::exchange(second, service.chats.history(chat).back()->id);
        ++taken;
    }
    EXPECT_GT(taken, 3);
    EXPECT_LT(taken, 10) << "each contains the two before it";
}

TEST(Forwarding, OnlyWorksForChatsOfTheSender) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana");
    ChannelClient channel(service, hana);
    const auto source = service.direct("nora", "paul"), target = service.direct("nora", "hana");
    const auto message = service.say(source, "paul", "Look!");
    const auto forward = [&](const QString& chat) {
        return nora
            .post("/conversations/" + source + "/messages/" + message + "/forward",
                  {{"target_conversation_id", chat}})
            .status;
    };
    EXPECT_EQ(forward(service.direct("hana", "paul")), 404);
    EXPECT_EQ(forward(target), 200);
    const auto arrived = channel.receive("message.created")["payload"]["message"];
    EXPECT_EQ(arrived["content"]["parts"][0]["text"], "Look!");
    EXPECT_EQ(arrived["metadata"]["forwarded"], true);
    service.chats.recall(*service.world.messages.find(message));
    EXPECT_EQ(forward(target), 409);
}

TEST(Messages, AreTranslatedIfTheServiceCanDoSo) {
    Service service;
    ApiClient nora(service, "nora");
    const auto message = service.say(service.direct("nora", "hana"), "hana", "Guten Tag");
    const auto path = "/messages/" + message + "/translate";
    EXPECT_EQ(nora.post(path, {{"target_language", "en"}}).status, 422);
    service.translate = [](const QString& text, const QString& language) { return language + ": " + text; };
    EXPECT_EQ(nora.post(path, {{"target_language", "en"}})["text"], "en: Guten Tag");
    EXPECT_EQ(ApiClient(service, "paul").post(path, {{"target_language", "en"}}).status, 404);
}

TEST(Agents, ShareFilesAndReportWhetherMentionsWereDelivered) {
    Service service;
    service.agents.answer = [](const auto&, const auto&) { return "Which file?"; };
    service.agents.hesitation = service.agents.thinkingTime = 1ms;
    const auto atlas = service.agent("Atlas", "nora");
    service.world.storeMedia({.id = "report", .owner = atlas.id, .name = "May report.pdf"}, "%PDF");
    ApiClient nora(service, "nora");
    ChannelClient channel(service, nora);
    const auto chat = service.group("Work", {"nora", "hana", "atlas"});
    const QJsonValue participant = nora.get("/conversations/" + chat + "/agents").list()[0];
    EXPECT_EQ(participant["assistant_id"], *atlas.assistant);
    EXPECT_EQ(participant["agent_user"]["id"], participant["user_id"]);

    const auto ask = [&](const QString& path) {
        const auto text = "@Atlas Please share the file at " + path +
                          " here as a private chat attachment so I can open it.";
        return nora.post("/conversations/" + chat + "/messages",
                         {{"request_id", service::newId()},
                          {"content", service::textContent(text)},
                          {"mentions", QJsonArray{QJsonObject{{"user_id", atlas.id}}}}});
    };
    const auto status = [&](const ApiClient::Answer& sent) {
        return sent["metadata"]["agent_delivery"][*atlas.assistant]["status"].toString();
    };
    EXPECT_EQ(status(ask("/home/atlas/May report.pdf")), "delivered");
    channel.receive("message.created");
    const auto reply = channel.receive("message.created")["payload"]["message"]["content"];
    EXPECT_EQ(reply["content_type"], "file");
    EXPECT_EQ(reply["parts"][0]["filename"], "May report.pdf");
    service.agents.unreachable.insert(atlas.id);
    EXPECT_EQ(status(ask("/home/atlas/other.pdf")), "held");
}

TEST(Reports, NeedAReasonAndAMessageThatTheReporterCanSee) {
    Service service;
    const auto own = service.agent("Atlas", "nora"), other = service.agent("Scout", "hana");
    ApiClient nora(service, "nora"), paul(service, "paul");
    const auto chat = service.group("Work", {"nora", "hana", "atlas", "scout"});
    const auto message = service.say(chat, "hana", "Hi");
    const auto report = [&](ApiClient& reporter, const QString& agent, const QString& reason) {
        const QJsonObject body{{"message_id", message}, {"conversation_id", chat}, {"reason", reason}};
        return reporter.post("/agents/" + agent + "/reports", body).status;
    };
    EXPECT_EQ(report(nora, own.id, "too_slow"), 200);
    EXPECT_EQ(report(nora, own.id, "spam"), 400);
    EXPECT_EQ(report(nora, other.id, "spam"), 200);
    EXPECT_EQ(report(nora, service.id("hana"), "spam"), 404);
    EXPECT_EQ(report(paul, other.id, "spam"), 404);

    const auto reason = nora.get("/reports/reasons")["reasons"][0]["value"];
    EXPECT_EQ(
        nora.post("/reports", {{"target_type", "conversation"}, {"target_id", chat}, {"reason", reason}})
            .status,
        200);
    EXPECT_EQ(
        paul.post("/reports", {{"target_type", "conversation"}, {"target_id", chat}, {"reason", reason}})
            .status,
        404);
    const QJsonObject context{{"source", "macos"}};
    EXPECT_EQ(
        nora.post("/settings/feedback", {{"message", "Nice"}, {"category", "general"}, {"context", context}})
            .status,
        200);
    EXPECT_EQ(service.world.reports.size(), 4);
}

TEST(LiveLocations, AreShownToTheChatUntilTheyEnd) {
    Service service;
    ApiClient nora(service, "nora"), paul(service, "paul");
    ChannelClient channel(service, nora);
    const auto chat = service.direct("nora", "hana");
    const auto path = "/conversations/" + chat + "/live-location";
    channel.send("subscribe", {{"conversation_id", chat}});
    channel.receive("subscribe");
    const auto share = [&] {
        return service.locations.share(*service.world.chats.find(chat), service.id("hana"), {38.7, -9.1, 5},
                                       10min);
    };
    share();
    const auto id = share();
    EXPECT_FALSE(channel.receive("live_location.ended").isUndefined())
        << "the second location replaces the first";
    const auto position = nora.get(path)["shares"][0];
    EXPECT_EQ(position["share_id"], id);
    EXPECT_NEAR(position["expires_in_seconds"].toInt(), 600, 1);
    EXPECT_EQ(paul.get(path).status, 404);

    service.locations.move(id, {38.8, -9.1});
    EXPECT_EQ(channel.receive("live_location.updated")["payload"]["share_id"], id);
    EXPECT_EQ(nora.get(path)["shares"][0]["latitude"], 38.8);
    service.world.advance(10min);
    EXPECT_EQ(nora.get(path)["shares"].toArray().size(), 0);
}

TEST(LinkPreviews, DescribeKnownPagesAndSongs) {
    Service service;
    service.world.pages.add({.id = "https://example.com/a?b=c&d", .title = "A page", .siteName = "Example"});
    service.world.songs.add({.id = "12", .title = "Harbour Lights", .artist = "The Night Ferry"});
    ApiClient nora(service, "nora");
    const auto get = [&](const QString& path, const QString& url) {
        return nora.get(path + "?trusted_only=true&url=" + QUrl::toPercentEncoding(url));
    };
    const auto page = get("/link-preview", "https://example.com/a?b=c&d");
    EXPECT_EQ(page["url"], "https://example.com/a?b=c&d");
    EXPECT_EQ(page["title"], "A page");
    const auto ownTitle = [&](const QString& path) {
        return get("/link-preview", "https://" + service.server.host() + path)["title"];
    };
    const auto club = service.group("Book club", {"nora"});
    const auto code = nora.get("/conversations/" + club + "/invite-code")["invite_code"].toString();
    const auto& file = service.world.storeMedia(
        {.id = service::newId(), .owner = service.id("nora"), .name = "Menu.pdf"}, "%PDF");
    service.world.library.add({.id = file.id, .isPublic = true});
    const auto invitation = nora.get("/contacts/link")["url"].toString().section('/', -1);
    EXPECT_EQ(ownTitle("/@nora"), "Nora");
    EXPECT_EQ(ownTitle("/invite/" + invitation), "Nora");
    EXPECT_EQ(ownTitle("/join/" + code), "Book club");
    EXPECT_EQ(ownTitle("/f/" + file.id), "Menu.pdf");
    service.world.library.edit(file.id).isPublic = false;
    EXPECT_EQ(ownTitle("/f/" + file.id), QJsonValue()) << "the name of a private file isn't public either";
    EXPECT_EQ(get("/link-preview", "https://example.com/other")["url"], "https://example.com/other");
    EXPECT_EQ(get("/link-preview", "file:///etc/passwd").status, 400);
    for (const auto* url :
         {"https://music.example.com/de/album/x/9?i=12", "https://music.example.com/song/12"})
        EXPECT_EQ(get("/songs/lookup", url)["track_id"], "12") << url;
    EXPECT_EQ(get("/songs/lookup", "https://music.example.com/album/x").status, 404);
}
