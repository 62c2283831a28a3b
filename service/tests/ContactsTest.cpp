#include "ApiClient.h"

using namespace std::chrono_literals;

namespace {

std::vector<QString> names(const QJsonValue& items) {
    std::vector<QString> names;
    for (const QJsonValue item : items.toArray())
        names.push_back((item["person"].isUndefined() ? item : item["person"])["display_name"].toString());
    return names;
}

} // namespace

TEST(Contacts, AreAddedWhenARequestIsAccepted) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana"), paul(service, "paul");
    ChannelClient channel(service, hana);
    const auto id = service.id("hana");
    EXPECT_EQ(nora.post("/contacts/people/" + id + "/connect")["status"], "pending");
    EXPECT_EQ(channel.receive("contact.request")["payload"]["user_id"], service.id("nora"));
    EXPECT_EQ(nora.get("/users/" + id)["relationship"]["status"], "request_pending");
    EXPECT_EQ(hana.get("/users/" + service.id("nora"))["relationship"]["status"], "incoming_request");
    EXPECT_EQ(nora.get("/contacts/requests?direction=sent")["items"].toArray().size(), 1);
    EXPECT_EQ(hana.get("/contacts/state")["requests_count"], 1);

    const auto request = hana.get("/contacts/requests?direction=received")["items"][0];
    const QJsonObject accept{{"action", "accept"}, {"request_id", request["request_id"]}};
    const auto path = "/contacts/requests/" + request["contact"]["person"]["id"].toString();
    EXPECT_EQ(paul.post(path, accept).status, 404) << "the request is for somebody else";
    EXPECT_EQ(hana.post(path, accept).status, 200);
    EXPECT_EQ(hana.post(path, accept).status, 404);
    EXPECT_THAT(names(nora.get("/contacts/people?q=&blocked=false&limit=50&offset=0")["items"]),
                testing::ElementsAre("Hana"));
    EXPECT_EQ(nora.get("/notifications/inbox")["items"][0]["interaction"]["interaction_type"],
              "friend_accept");

    nora.post("/permissions/contacts/" + id + "/disconnect");
    EXPECT_EQ(hana.get("/contacts/people")["items"].toArray().size(), 0);
}

TEST(Contacts, BlockedPeopleCannotSendRequestsOrMessages) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana");
    service.contacts.connect(service.id("nora"), service.id("hana"));
    const auto chat = service.direct("nora", "hana");
    nora.post("/users/" + service.id("hana") + "/block");
    EXPECT_EQ(nora.get("/contacts/people")["items"].toArray().size(), 0);
    EXPECT_THAT(names(nora.get("/contacts/people?blocked=true")["items"]), testing::ElementsAre("Hana"));
    EXPECT_EQ(hana.get("/users/" + service.id("nora"))["relationship"]["status"], "not_available");
    EXPECT_EQ(hana.post("/contacts/people/" + service.id("nora") + "/connect").status, 404);
    const QJsonObject message{{"request_id", service::newId()}, {"content", service::textContent("Hello?")}};
    EXPECT_EQ(hana.post("/conversations/" + chat + "/messages", message).status, 403);
    nora.remove("/users/" + service.id("hana") + "/block");
    EXPECT_EQ(hana.post("/conversations/" + chat + "/messages", message).status, 200);
}

TEST(Contacts, RequestsForAnAgentNotifyItsOwner) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana");
    const auto atlas = service.agent("Atlas", "nora").id;
    EXPECT_EQ(hana.post("/contacts/people/" + atlas + "/connect")["status"], "pending");
    const auto notices = [&] { return nora.get("/notifications/inbox")["items"]; };
    EXPECT_EQ(notices()[0]["title"], "Hana");
    EXPECT_THAT(notices()[0]["body"].toString().toStdString(), testing::HasSubstr("Atlas"));
    const auto request = service.world.contactRequests.begin()->first;
    EXPECT_EQ(nora.post("/permissions/requests/" + request + "/decision", {{"approve", true}}).status, 200);
    EXPECT_EQ(notices(), QJsonArray());
}

TEST(Contacts, ArePagedAndSearched) {
    Service service;
    ApiClient nora(service, "nora");
    for (int number = 10; number < 70; ++number)
        service.contacts.connect(service.id("nora"), service.id("Friend " + QString::number(number)));
    const auto first = nora.get("/contacts/people?limit=50&offset=0");
    EXPECT_EQ(first["items"].toArray().size(), 50);
    EXPECT_EQ(first["has_more"], true);
    const auto rest = nora.get("/contacts/people?limit=50&offset=50");
    EXPECT_EQ(rest["items"].toArray().size(), 10);
    EXPECT_EQ(rest["has_more"], false);
    EXPECT_THAT(names(nora.get("/contacts/people?q=friend%2042")["items"]),
                testing::ElementsAre("Friend 42"));
}

TEST(Search, FindsOnlyVisiblePeople) {
    Service service;
    ApiClient nora(service, "nora"), ines(service, "Inês Duarte");
    service.agent("Inessa", "paul");
    const auto found = [&](const QString& query) {
        std::vector<QString> found;
        for (const QJsonValue person : nora.get("/users/search?q=" + query).list())
            found.push_back(person["display_name"].toString());
        return found;
    };
    EXPECT_THAT(found("ines"), testing::ElementsAre("Inês Duarte")) << "Paul's agent is hidden from Nora";
    EXPECT_EQ(ines.patch("/users/me", {{"visibility", 0}})["visibility"], 0);
    EXPECT_TRUE(found("ines").empty());
    EXPECT_EQ(nora.get("/users/public/ines.duarte").status, 404);
    service.contacts.connect(service.id("nora"), service.id("paul"));
    EXPECT_THAT(found("ines"), testing::ElementsAre("Inessa"));
}

TEST(Contacts, HaveSettingsAndNotesThatOnlyTheOwnerSees) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana");
    const auto id = service.id("hana"), own = service.id("nora");
    const auto settings = "/permissions/accounts/" + own + "/settings";
    EXPECT_EQ(nora.patch(settings + "/" + id, {{"kind", "starred"}, {"value", true}}).status, 404);
    service.contacts.connect(own, id);
    EXPECT_EQ(nora.patch(settings + "/" + id, {{"kind", "starred"}, {"value", true}})["starred"], true);
    EXPECT_EQ(nora.patch(settings + "/" + id, {{"kind", "sharing_level"}, {"value", "sensitive"}})["starred"],
              true);
    EXPECT_EQ(nora.patch(settings + "/" + id, {{"kind", "sharing_level"}, {"value", "all"}}).status, 400);
    EXPECT_EQ(nora.get(settings)["rows"][0]["sharing_level"], "sensitive");
    EXPECT_EQ(hana.get(settings).status, 404);
    ChannelClient otherDevice(service, nora);
    const auto isTold = [&] { return otherDevice.receive("contact.updated")["payload"]["user_id"] == id; };
    nora.patch(settings + "/" + id, {{"kind", "starred"}, {"value", false}});
    EXPECT_TRUE(isTold());

    const auto notes = "/users/" + id + "/private-contact-details";
    EXPECT_EQ(nora.patch(notes, {{"nickname", "Han"}, {"tags", QJsonArray{"Club"}}})["tags"][0], "Club");
    EXPECT_TRUE(isTold());
    EXPECT_THAT(names(nora.get("/contacts/people?q=han")["items"]), testing::ElementsAre("Han"));
    EXPECT_EQ(nora.get("/users/" + id)["display_name"], "Hana");
    EXPECT_EQ(nora.patch(notes, {{"nickname", QJsonValue()}})["nickname"], QJsonValue());
    EXPECT_EQ(nora.get(notes)["tags"][0], "Club") << "fields that aren't sent don't change";
    EXPECT_EQ(nora.patch(notes, {{"photo_media_ids", QJsonArray{service::newId()}}}).status, 400);
    EXPECT_EQ(hana.get("/users/" + own + "/private-contact-details")["tags"], QJsonArray());
}

TEST(ContactLink, SendsARequestButAnInvitationDoesNot) {
    Service service;
    ApiClient nora(service, "nora"), hana(service, "hana"), paul(service, "paul");
    const auto link = nora.get("/contacts/link")["url"].toString();
    const auto follow = [](ApiClient& client, const QString& url) {
        return client.post("/contacts/links/" + url.section('/', -1));
    };
    EXPECT_EQ(link.section('/', -1).size(), 22);
    EXPECT_EQ(follow(hana, link)["status"], "pending");
    EXPECT_NE(nora.post("/contacts/link/replace", {{"expected_url", link}})["url"], link);
    EXPECT_EQ(follow(paul, link).status, 404);

    const auto code = nora.post("/invitations")["code"].toString();
    EXPECT_EQ(nora.get("/invitations?include_claimed=false").list().size(), 1);
    EXPECT_EQ(follow(paul, code)["status"], "trusted");
    EXPECT_EQ(follow(hana, code).status, 404) << "it only works for one person";
    EXPECT_TRUE(service.contacts.areContacts(service.id("paul"), service.id("nora")));
}
