#include "AppStateTest.h"
#include "Files.h"
#include "KeyValueStore.h"

#include <QFile>
#include <gmock/gmock.h>

using service::Fault;
using testing::StartsWith;

using AccountSwitchTest = AppStateTest;

TEST_F(AccountSwitchTest, SwitchesBetweenAccountsAndSignsOneOut) {
    signIn("nora");
    const auto nora = *app->account();
    signIn("hana");
    const auto hana = *app->account();
    const auto session = app->sessionID.value();

    await(app->switchAccount(nora));
    EXPECT_EQ(app->account(), nora);
    EXPECT_NE(app->sessionID.value(), session);
    EXPECT_EQ(app->accounts().size(), 2u);

    const auto folder =
        Files::caches() + '/' + bundleIdentifier + "/RecentChats/" + Files::hashedName(nora.id);
    Files::makeFolder(folder);
    KeyValueStore::standard().setData("unread." + nora.id, "x");
    KeyValueStore::standard().setData("unread." + hana.id, "x");
    await(app->signOut());
    EXPECT_FALSE(app->signedIn.value());
    EXPECT_FALSE(QFile::exists(folder));
    EXPECT_FALSE(KeyValueStore::standard().data("unread." + nora.id));
    EXPECT_TRUE(KeyValueStore::standard().data("unread." + hana.id));

    await(app->removeSavedAccount(hana));
    EXPECT_TRUE(app->accounts().empty());
    EXPECT_TRUE(service.secrets.items.empty());
}

TEST_F(AccountSwitchTest, ShowsAnErrorIfAnAccountCannotBeRemoved) {
    signIn("nora");
    const auto nora = *app->account();
    signIn("hana");
    await(app->signOut());
    service.secrets.failure = SecretsFailure::Reason::locked;
    await(app->removeSavedAccount(nora));
    EXPECT_THAT(app->error.value().toStdString(), StartsWith("Couldn’t sign out. "));
    EXPECT_EQ(app->accounts().size(), 1u);
    service.secrets.failure = {};
    await(app->removeSavedAccount(nora));
    EXPECT_EQ(app->error.value(), QString());
    EXPECT_TRUE(app->accounts().empty());
}

TEST_F(AccountSwitchTest, SwitchRenewsARefusedToken) {
    signIn("nora");
    const auto nora = *app->account();
    signIn("hana");
    service.sessions.expire(nora.id);
    await(app->switchAccount(nora));
    EXPECT_EQ(app->account()->id, nora.id);

    service.sessions.revoke(service.id("hana"));
    await(app->switchAccount(app->accounts().back()));
    EXPECT_THAT(app->accountError.value().toStdString(), StartsWith("Sign in to "));
    EXPECT_EQ(app->account()->id, nora.id);
    EXPECT_EQ(app->switchingID.value(), QString());
}

TEST_F(AccountSwitchTest, CountsTheUnreadMessagesOfInactiveAccounts) {
    signIn("nora");
    const auto nora = *app->account();
    signIn("hana");
    service.say(service.direct("nora", "omar"), "omar", "Lunch?");
    service.sessions.expire(nora.id);
    service.server.fault("POST", refreshRoute, {.kind = Fault::held});
    app->startCountingUnread();
    EVENTUALLY(requests("POST", refreshRoute) == 1);
    // A refresh token can be used only once, so the switch has to wait for the new one.
    TaskScope scope;
    const auto switching = scope.start(app->switchAccount(nora));
    service.server.removeFault("POST", refreshRoute);
    EVENTUALLY(!switching);
    EXPECT_EQ(app->account()->id, nora.id);
    EVENTUALLY(app->unreadElsewhere.value() == (QHash<QString, int>{{nora.id, 1}}));
    EXPECT_EQ(requests("POST", refreshRoute), 1u);

    app->startCountingUnread();
    EVENTUALLY(app->unreadElsewhere.value() == (QHash<QString, int>{{service.id("hana"), 0}}));
}

TEST_F(AccountSwitchTest, KeepsRenewedTokensIfTheSwitchFails) {
    signIn("nora");
    const auto nora = *app->account();
    signIn("hana");
    service.sessions.expire(nora.id);
    service.server.fault("POST", refreshRoute, {.kind = Fault::held});
    TaskScope scope;
    const auto switching = scope.start(app->switchAccount(nora));
    EVENTUALLY(requests("POST", refreshRoute) == 1);
    service.server.fault("GET", sessionRoute, {.kind = Fault::refused, .status = 503});
    service.server.removeFault("POST", refreshRoute);
    EVENTUALLY(!switching);
    EXPECT_NE(app->account()->id, nora.id);
    service.server.removeFault("GET", sessionRoute);
    await(app->switchAccount(nora));
    EXPECT_EQ(app->account()->id, nora.id);
}

TEST_F(AccountSwitchTest, KeepsTheActiveAccountIfASwitchFails) {
    signIn("nora");
    const auto nora = *app->account();
    signIn("hana");
    const auto session = app->sessionID.value();
    const auto saved = service.secrets.items.at(item);
    service.server.fault("GET", sessionRoute, {.kind = Fault::refused, .status = 500});
    await(app->switchAccount(nora));
    EXPECT_EQ(app->accountError.value(), "Couldn’t switch to Nora. Broken for a test.");
    EXPECT_EQ(app->sessionID.value(), session);
    EXPECT_EQ(service.secrets.items.at(item), saved);
}
