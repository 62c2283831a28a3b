#include "ChatStore.h"
#include "Hosts.h"
#include "LinkedProfileModel.h"
#include "SignedInUser.h"
#include "TestChats.h"
#include "ViewTest.h"

namespace {

class LinkedProfileTest : public ViewTest {
protected:
    static QUrl link(const QString& rest) { return "https://" + Hosts::current().web + rest; }

    SignedInUser nora;
};

} // namespace

TEST_F(LinkedProfileTest, RecognizesLinksToProfiles) {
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

TEST_F(LinkedProfileTest, ALinkInAMessageShowsThePerson) {
    const auto chat = loadedChat(nora.session(), nora.service.direct("nora", "hana"));
    auto* const links = show("ProfileLinks { width: 400; height: 600 }",
                             {{"store", QVariant::fromValue(&nora.session().get<ChatStore>())},
                              {"conversation", QVariant::fromValue(chat.get())}});
    const auto follow = [&](const QString& username) {
        QMetaObject::invokeMethod(links, "open", Q_ARG(QUrl, link("/@" + username)),
                                  Q_ARG(QQuickItem*, links));
    };
    follow("nobody_here");
    EVENTUALLY(named("Couldn’t load profile."));
    EXPECT_GT(named("Couldn’t load profile.")->width(), 100);
    press(Qt::Key_Escape);
    EVENTUALLY(!named("Couldn’t load profile."));
    follow(nora.service.world.accounts.find(nora.service.id("omar"))->username);
    EVENTUALLY(named("Omar") && named("Message"));
    show("Item {}");
}
