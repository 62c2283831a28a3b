#include "ChatStore.h"
#include "Hosts.h"
#include "LinkedProfileModel.h"
#include "SignedIn.h"

namespace {

class LinkedProfileTest : public testing::Test {
protected:
    static QUrl link(const QString& rest) { return "https://" + Hosts::current().web + rest; }

    SignedIn nora;
};

} // namespace

TEST_F(LinkedProfileTest, KnowsLinksToProfiles) {
    EXPECT_EQ(LinkedProfileModel::usernameIn(link("/@River_9")), "River_9");
    EXPECT_EQ(LinkedProfileModel::usernameIn(link("/@river_9/")), "river_9");
    for (const auto* rest : {"/@river_9//", "/@river_9?a=b", "/@river_9#top", "/@ri", "/@.river", "/@river-",
                             "/river", "/@river%20", "/p/river"})
        EXPECT_EQ(LinkedProfileModel::usernameIn(link(rest)), "") << rest;
    EXPECT_EQ(LinkedProfileModel::usernameIn("http://" + Hosts::current().web + "/@river"), "");
    EXPECT_EQ(LinkedProfileModel::usernameIn("https://me@" + Hosts::current().web + "/@river"), "");
    EXPECT_EQ(LinkedProfileModel::usernameIn(QUrl("https://example.com/@river")), "");
}

TEST_F(LinkedProfileTest, FindsThePerson) {
    LinkedProfileModel linked;
    linked.store = &nora.session().get<ChatStore>();
    EXPECT_FALSE(linked.follow(QUrl("https://example.com")));
    const auto id = nora.service.id("hana");
    const auto username = nora.service.world.accounts.find(id)->username;
    ASSERT_TRUE(linked.follow(link("/@" + username.toUpper())));
    EVENTUALLY(linked.subject.value().known);
    EXPECT_EQ(linked.subject.value().known->id, id);

    ASSERT_TRUE(linked.follow(link("/@nobody_here")));
    EVENTUALLY(linked.loading.failed);
    EXPECT_FALSE(linked.subject.value().known);
}
