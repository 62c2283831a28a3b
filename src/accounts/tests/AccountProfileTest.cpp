#include "AppStateTest.h"
#include "NetworkError.h"
#include "PublicProfilePreview.h"

using AccountProfileTest = AppStateTest;

TEST_F(AccountProfileTest, ChangesProfileAndPassword) {
    signIn("nora");
    const auto id = app->account()->id;
    await(app->updateProfile(id, {.name = "Nora V.", .username = "@nora.v"}));
    EXPECT_EQ(app->account()->displayName, "Nora V.");
    EXPECT_EQ(app->account()->username, "nora.v");
    EXPECT_THROW(await(app->updateProfile(id, {.name = "  "})), NetworkError);

    const auto session = app->sessionID.value();
    EXPECT_THROW(await(app->updatePassword(id, "", "short")), NetworkError);
    await(app->updatePassword(id, "", "long enough"));
    EXPECT_NE(app->sessionID.value(), session);
    EXPECT_FALSE(app->busy.value());
}

TEST_F(AccountProfileTest, ChecksThatAPublicProfileBelongsToTheAccount) {
    signIn("nora");
    const auto nora = *app->account();
    const auto& session = app->session();
    EXPECT_EQ(await(publicProfilePreview(session, nora)).user.id, nora.id);
    EXPECT_EQ(service.server.requests("GET", "/api/v1/users/public/{username}").at(0).header("authorization"),
              QByteArray());

    using enum NetworkError::Kind;
    const struct {
        Account account;
        NetworkError::Kind failure;
    } cases[] = {{{.id = nora.id, .username = "@nora"}, unavailable},
                 {{.id = nora.id}, unavailable},
                 {{.id = "another", .username = "nora"}, invalidResponse}};
    for (const auto& [account, failure] : cases) {
        try {
            await(publicProfilePreview(session, account));
            ADD_FAILURE();
        } catch (const NetworkError& error) {
            EXPECT_EQ(error, NetworkError(failure));
        }
    }
}
