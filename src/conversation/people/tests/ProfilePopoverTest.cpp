#include "ProfilePopoverModel.h"

#include "Json.h"
#include "SignedInUser.h"

using service::Fault;

TEST(ProfilePopoverTest, KeepsValuesThatTheServiceLeavesOut) {
    SignedInUser nora;
    const auto hana = nora.service.id("hana");
    nora.service.server.fault("GET", "/api/v1/users/{id}",
                              {.kind = Fault::refused,
                               .status = 200,
                               .body = compactJson(QJsonObject{{"id", hana}, {"bio", "Paints"}})});
    ProfilePopoverModel card;
    card.store = &nora.session().get<ChatStore>();
    card.subject =
        ProfileSubject::of({.id = hana, .displayName = "Hana", .username = "hana.ito", .avatarUrl = "/hana"});
    card.load();
    EVENTUALLY(card.bio == "Paints");
    EXPECT_EQ(card.name, "Hana");
    EXPECT_EQ(card.username, "hana.ito");
    EXPECT_EQ(card.url, "/hana");
}
