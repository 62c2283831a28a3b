#include "AppStateTest.h"
#include "Clock.h"

using service::Fault;

using SignInTest = AppStateTest;

TEST_F(SignInTest, KeepsASignInAfterARestart) {
    await(app->restore());
    EXPECT_FALSE(app->signedIn.value());
    signIn("nora");
    const auto id = app->account()->id;
    restart();
    EXPECT_TRUE(app->signedIn.value());
    EXPECT_EQ(app->account()->id, id);
}

TEST_F(SignInTest, ExplainsAWrongCode) {
    await(app->requestCode("nora@example.com"));
    await(app->verify("nora@example.com", "000000"));
    EXPECT_EQ(app->error.value(), "Invalid or expired code. Try again or request another code.");
    EXPECT_FALSE(app->busy.value());
    EXPECT_TRUE(service.secrets.items.empty());
}

TEST_F(SignInTest, SavesNothingIfASignInFails) {
    const std::pair<QByteArray, QByteArray> steps[] = {{"POST", "/api/v1/auth/email-code/login"},
                                                       {"GET", sessionRoute}};
    for (const auto& [method, route] : steps) {
        await(app->requestCode("nora@example.com"));
        service.server.fault(method, route, {.kind = Fault::handledThenCut});
        await(app->verify("nora@example.com", service.code("nora@example.com")));
        EXPECT_EQ(app->error.value(), "The network connection was lost.") << route.constData();
        EXPECT_FALSE(app->busy.value() || app->signedIn.value()) << route.constData();
        EXPECT_TRUE(service.secrets.items.empty()) << route.constData();
        service.server.removeFault(method, route);
    }
    signIn("nora");
}

TEST_F(SignInTest, ACodeCanBeUsedAgainIfTheSignInWasNotSaved) {
    const QString email = "nora@example.com";
    await(app->requestCode(email));
    const auto code = service.code(email);
    service.secrets.failure = SecretsFailure::Reason::locked;
    await(app->verify(email, code));
    EXPECT_NE(app->error.value(), QString());
    EXPECT_FALSE(app->signedIn.value());
    service.secrets.failure.reset();
    await(app->verify(email, code));
    EXPECT_EQ(app->error.value(), QString());
    EXPECT_TRUE(app->signedIn.value());
    // After signing out, the code isn't valid any more.
    await(app->signOut());
    await(app->verify(email, code));
    EXPECT_FALSE(app->signedIn.value());
}

TEST_F(SignInTest, CompletesASignInWhoseViewClosesWhileItIsBeingSaved) {
    await(app->restore());
    await(app->requestCode("nora@example.com"));
    ManualClock clock;
    service.secrets.delay = 1s;
    {
        TaskScope view;
        view.start(app->verify("nora@example.com", service.code("nora@example.com")));
        EVENTUALLY(service.secrets.items.contains(item));
    }
    EXPECT_FALSE(app->busy.value() || app->signedIn.value());
    const auto session = app->sessionID.value();
    clock.advance(1s);
    EXPECT_TRUE(app->signedIn.value());
    EXPECT_NE(app->sessionID.value(), session);
}

TEST_F(SignInTest, SignsOutIfTheTokenBelongsToAnotherAccount) {
    service.secrets.items[item] =
        encodeJson(TokenResponse{.accessToken = service.signIn("hana").accessToken,
                                 .account = Account{.id = service.id("nora"), .username = "nora"}});
    restart();
    EXPECT_FALSE(app->signedIn.value());
    EXPECT_EQ(app->error.value(), "Sign in to nora again.");
    EXPECT_TRUE(service.secrets.items.empty());
}

TEST_F(SignInTest, StaysSignedInWithoutTheService) {
    signIn("nora");
    service.server.fault("GET", sessionRoute, {.kind = Fault::cut});
    restart();
    EXPECT_TRUE(app->signedIn.value());
    EXPECT_EQ(app->error.value(), QString());
}

TEST_F(SignInTest, NeverOverwritesSignInsThatItCannotRead) {
    signIn("nora");
    service.secrets.failure = SecretsFailure::Reason::locked;
    restart();
    EXPECT_NE(app->error.value(), QString());
    EXPECT_FALSE(app->restoring.value());
    service.secrets.failure.reset();
    signIn("hana");
    EXPECT_EQ(app->accounts().size(), 2u);

    // The document may be from a later version, for example. The person can still use the program.
    service.secrets.items[item] = "not a document";
    restart();
    EXPECT_NE(app->error.value(), QString());
    signIn("paul");
    EXPECT_TRUE(app->signedIn.value());
    EXPECT_EQ(service.secrets.items.at(item), "not a document");
}

TEST_F(SignInTest, SignsInUntilTheProgramEndsIfThereIsNoKeyring) {
    signIn("nora");
    service.secrets.failure = SecretsFailure::Reason::missing;
    restart();
    EXPECT_NE(app->error.value(), QString());
    EXPECT_FALSE(app->restorable.value());
    signIn("hana");
    EXPECT_EQ(app->accounts().size(), 1u);

    // The keyring has been started in the meantime.
    service.secrets.failure.reset();
    signIn("paul");
    restart();
    EXPECT_EQ(app->accounts().size(), 3u);
    EXPECT_EQ(app->account()->id, service.id("paul"));
}

TEST_F(SignInTest, SignsInUntilTheProgramEndsIfThePersonRefusesAKeyring) {
    await(app->restore());
    ManualClock clock;
    service.secrets.failure = SecretsFailure::Reason::refused;
    signIn("nora");
    EXPECT_TRUE(app->signedIn.value());
    clock.advance(1h);
    EXPECT_NE(app->accountError.value(), QString());
    signIn("hana");
    EXPECT_EQ(app->accounts().size(), 2u);
    EXPECT_EQ(service.secrets.refusals, 1);
    // Another program has created a keyring in the meantime.
    service.secrets.failure.reset();
    clock.advance(5min);
    EXPECT_TRUE(service.secrets.items.contains(item));
}

TEST_F(SignInTest, ReadsASingleSignInOfAnOldVersion) {
    const auto tokens = service.signIn("nora");
    service.secrets.items[item] = encodeJson(
        TokenResponse{.accessToken = tokens.accessToken, .account = Account{.id = service.id("nora")}});
    restart();
    EXPECT_EQ(app->account()->id, service.id("nora"));
}
