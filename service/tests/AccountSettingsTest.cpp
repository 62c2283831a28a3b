#include "ApiClient.h"

#include <QUrlQuery>

using namespace std::chrono_literals;

TEST(Phone, IsLinkedWithACodeAndFoundInSearches) {
    Service service;
    QString code;
    service.sendCode = [&](const QString&, const QString& sent) { code = sent; };
    ApiClient nora(service, "nora"), hana(service, "hana");
    const QString phone = "+4940555123";
    EXPECT_EQ(nora.post("/auth/otp/request-link", {{"phone", "040 555"}, {"device_id", "D"}}).status, 400);
    EXPECT_GT(
        nora.post("/auth/otp/request-link", {{"phone", phone}, {"device_id", "D"}})["expires_in"].toInt(), 0);
    const QJsonObject link{{"phone", phone}, {"code", code}, {"device_id", "D"}};
    EXPECT_EQ(hana.post("/auth/otp/link", link).status, 400) << "the code was sent to somebody else";
    EXPECT_EQ(nora.post("/auth/otp/link", link)["user"]["phone_verified"], true);
    EXPECT_EQ(nora.get("/auth/me")["phone"], phone);
    EXPECT_EQ(hana.post("/auth/otp/request-link", {{"phone", phone}, {"device_id", "D"}}).status, 409);

    const auto found = [&] { return hana.get("/users/search?q=%2B4940555123").list().size(); };
    EXPECT_EQ(found(), 1);
    EXPECT_EQ(nora.patch("/contacts/state", {{"phone_discoverable", false}})["phone_discoverable"], false);
    EXPECT_EQ(found(), 0);
    EXPECT_EQ(nora.remove("/auth/phone")["user"]["phone"], QJsonValue());
}

TEST(Notifications, AreReadOneByOneAndAllAtOnce) {
    Service service;
    ApiClient nora(service, "nora");
    ChannelClient channel(service, nora);
    for (const auto* name : {"paul", "hana", "oskar"})
        service.contacts.ask(service.id(name), service.id("nora"));
    EXPECT_FALSE(channel.receive("notification.created").isUndefined());
    const auto page = nora.get("/notifications/inbox?limit=2");
    EXPECT_EQ(page["unread_count"], 3);
    const auto rest = nora.get("/notifications/inbox?limit=2&cursor=" + page["next_cursor"].toString());
    EXPECT_EQ(rest["items"].toArray().size(), 1);
    const auto first = page["items"][0];
    const auto read = nora.post("/notifications/inbox/read", {{"source", first["source"]},
                                                              {"source_id", first["source_id"]},
                                                              {"source_version", first["source_version"]}});
    EXPECT_EQ(read["unread_count"], 2);
    EXPECT_FALSE(channel.receive("inbox.updated").isUndefined()) << "other devices show them, too";
    EXPECT_GT(read["state_version"].toInt(), page["state_version"].toInt());
    const QJsonObject action{{"action_id", service::newId()}};
    const auto cleared = nora.post("/notifications/inbox/clear", action);
    EXPECT_EQ(cleared["action"], "clear");
    EXPECT_FALSE(channel.receive("inbox.updated").isUndefined());
    service.contacts.ask(service.id("zoe"), service.id("nora"));
    nora.post("/notifications/inbox/clear", action);
    EXPECT_EQ(nora.get("/notifications/inbox")["unread_count"], 1) << "a repeated action clears nothing new";

    EXPECT_EQ(nora.patch("/notifications/settings", {{"mute_all", true}})["mute_all"], true);
    const QJsonObject off{{"category", "mentions"}, {"channel", "push"}, {"enabled", false}};
    EXPECT_EQ(nora.patch("/notifications/categories", off)["preferences"]["mentions"]["push"], false);
    EXPECT_EQ(nora.get("/notifications/categories")["preferences"]["messages"]["push"], true);
}

TEST(Connectors, AreAllowedOnThePageOfTheOtherService) {
    Service service;
    ApiClient nora(service, "nora"), browser(service);
    const auto start = nora.post("/integrations/oauth/initiate", {{"provider", "gmail"}});
    const QUrl page(start["authorization_url"].toString());
    EXPECT_THAT(browser.send("GET", page.path() + "?" + page.query(), {}, {}).body.toStdString(),
                testing::HasSubstr("nora@example.com"));
    const auto answer = [&](const QByteArray& choice) {
        const auto form = "state=" + start["state"].toString().toUtf8() + "&answer=" + choice;
        return browser.send("POST", "/connect", form, "application/x-www-form-urlencoded");
    };
    const QUrl callback(answer("partial").location);
    EXPECT_EQ(callback.scheme() + callback.host() + callback.path(), "vynosintegration-callback");
    const QUrlQuery query(callback);
    EXPECT_EQ(query.queryItemValue("state"), start["state"].toString());
    EXPECT_EQ(query.queryItemValue("grant_status"), "partial");
    EXPECT_EQ(answer("complete").status, 400) << "it can only be answered once";
    EXPECT_EQ(nora.get("/integrations")["integrations"][0]["missing_scopes"][0], "gmail.write");
    EXPECT_EQ(nora.remove("/integrations/gmail").status, 200);
    EXPECT_EQ(nora.get("/integrations")["integrations"], QJsonArray());
}

TEST(Posts, AreOnlyShownToAllowedPeopleAndCanBeSaved) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana");
    const auto id = service::newId(), comment = service::newId();
    service.world.posts.add({.id = id,
                             .author = service.id("nora"),
                             .content = {QJsonObject{{"type", "text"}, {"text", "Harbour"}}},
                             .visibility = "contacts",
                             .created = service.world.stamp(),
                             .comments = {{comment, service.id("nora"), "Early"}}});
    EXPECT_EQ(hana.get("/posts/" + id).status, 404);
    service.contacts.connect(service.id("nora"), service.id("hana"));
    EXPECT_EQ(hana.get("/posts/" + id)["discussion"]["comments"][0]["content"], "Early");
    EXPECT_EQ(hana.get("/posts/" + comment)["post"]["content"][0]["text"], "Early");
    hana.post("/posts/" + id + "/bookmark");
    EXPECT_EQ(hana.get("/feed/bookmarks?limit=20")["entries"][0]["post"]["id"], id);
    hana.remove("/posts/" + id + "/bookmark");
    EXPECT_EQ(hana.get("/feed/bookmarks?limit=20")["entries"], QJsonArray());
}

TEST(Credits, AreCountedAndListed) {
    Service service;
    ApiClient nora(service, "nora");
    const auto add = [&](const QString& type, qint64 amount, std::chrono::milliseconds ago) {
        service.world.credits.add({.id = service::newId(),
                                   .account = service.id("nora"),
                                   .type = type,
                                   .amount = amount,
                                   .created = service.world.stamp(-ago)});
    };
    add("grant_new_user_bonus", 2000, 48h);
    add("spend", -150, 30h);
    add("spend", -50, 0ms);
    EXPECT_EQ(nora.get("/credits")["balance_atoms"], 1800);
    EXPECT_EQ(nora.get("/credits")["daily_free_credits"]["today_remaining_atoms"], 450);
    const auto page = nora.get("/credits/transactions?limit=2&offset=0");
    EXPECT_EQ(page["transactions"][0]["amount_atoms"], -50);
    EXPECT_EQ(page["has_more"], true);
}
