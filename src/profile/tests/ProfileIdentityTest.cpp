#include "OnlinePresence.h"
#include "ViewTest.h"

namespace {

class ProfileIdentityTest : public ViewTest {
protected:
    QQuickItem* identity(const QString& name, const QString& username) {
        return show("ProfileIdentity { width: 300 }", {{"name", name}, {"username", username}});
    }
};

} // namespace

TEST_F(ProfileIdentityTest, ShowsTheUsernameUnlessTheNameIsTheSame) {
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"Vela", "vela", true}, {"Vela", "Vela", false}, {"@vela", "vela", false}, {"Vela", "", false}};
    for (const auto& [name, username, shown] : cases) {
        identity(name, username);
        EXPECT_EQ(named(QString("@") + username) != nullptr, shown || QString(name).startsWith('@')) << name;
    }
}

TEST_F(ProfileIdentityTest, ShowsWhoIsOnline) {
    OnlinePresence presence(1min);
    const auto user = QUuid::createUuid();
    show("ProfileIdentity { width: 300; name: \"Vela Orn\"; username: \"vela\"; showsVynBadge: true }",
         {{"presence", QVariant::fromValue(&presence)}, {"presenceID", user.toString(QUuid::WithoutBraces)}});
    EXPECT_FALSE(named("Online"));
    presence.online = QSet{user};
    EXPECT_TRUE(named("Online"));
}

TEST_F(ProfileIdentityTest, RequestsThePresenceOnlyWhileVisible) {
    ManualClock clock;
    OnlinePresence presence(1min);
    const auto user = QUuid::createUuid().toString(QUuid::WithoutBraces);
    QStringList asked;
    presence.connect([&](const QString&, const QStringList& users) -> Task<> {
        asked = users;
        co_return;
    });
    auto* const page =
        show("Item { required property OnlinePresence presence; required property string user; "
             "ProfileIdentity { width: 300; name: \"Vela\"; username: \"\"; "
             "presence: parent.presence; presenceID: parent.user } }",
             {{"presence", QVariant::fromValue(&presence)}, {"user", user}});
    const auto asksFor = [&](const QStringList& users) {
        clock.advance(1s);
        return asked == users;
    };
    EXPECT_TRUE(asksFor({user}));
    page->setVisible(false);
    EXPECT_TRUE(asksFor({}));
    page->setVisible(true);
    EXPECT_TRUE(asksFor({user}));
    window.hide();
    EXPECT_TRUE(asksFor({}));
}
