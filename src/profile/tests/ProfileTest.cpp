#include "AccountSecurity.h"
#include "OwnProfileModel.h"
#include "ProfileCodeModel.h"
#include "SignedInUser.h"

using service::Fault;

namespace {

const QString me = "/api/v1/auth/me";

class ProfileTest : public testing::Test, protected SignedInUser {
protected:
    template <class Model>
    std::unique_ptr<Model> made() {
        auto model = std::make_unique<Model>();
        model->app = &app;
        model->componentComplete();
        return model;
    }
};

class AccountSecurityTest : public ProfileTest {
protected:
    AccountSecurityTest() {
        service.sendCode = [this](const QString&, const QString& sent) { code = sent; };
        security = made<AccountSecurity>();
        EVENTUALLY(security->loaded && !security->busy);
    }

    void enter(const QString& number) {
        security->beginEntry();
        security->number = number;
        // Several clicks can arrive at once if the program was busy.
        security->requestCode();
        security->requestCode();
        EVENTUALLY(!security->sentTo.value().isEmpty() && !security->busy);
        EXPECT_EQ(service.server.requests("POST", "/api/v1/auth/otp/request-link").size(), 1u);
    }

    std::unique_ptr<AccountSecurity> security;
    QString code;
};

} // namespace

TEST_F(ProfileTest, SavesTexts) {
    const auto profile = made<OwnProfileModel>();
    auto& editor = *profile->editor();
    EVENTUALLY(editor.loaded);

    editor.start(ProfileEditor::Bio, editor.bio);
    editor.draft = "Sails on Sundays.\r\nSings.  ";
    profile->save();
    EVENTUALLY(editor.editing == ProfileEditor::None);
    EXPECT_EQ(editor.bio.value(), "Sails on Sundays.\nSings.");

    editor.start(ProfileEditor::Tickle, "");
    editor.draft = QString("👩‍🚀").repeated(21);
    EXPECT_EQ(editor.draft.value(), QString("👩‍🚀").repeated(20));
    EXPECT_EQ(editor.length, 20);
    EXPECT_TRUE(editor.valid);

    editor.start(ProfileEditor::Username, profile->username);
    editor.draft = "n";
    EXPECT_FALSE(editor.valid);
    editor.draft = "@nora.b";
    profile->save();
    EVENTUALLY(editor.editing == ProfileEditor::None);
    EXPECT_EQ(profile->username.value(), "nora.b");

    service.server.fault("PATCH", "/api/v1/users/me", {.kind = Fault::refused, .status = 503});
    editor.start(ProfileEditor::Name, profile->name);
    editor.draft = "Nora B";
    profile->save();
    EVENTUALLY(!editor.problem.value().isEmpty());
    EXPECT_EQ(editor.draft.value(), "Nora B");
    editor.draft = "Nora Berg";
    EXPECT_EQ(editor.problem.value(), "");
}

TEST_F(ProfileTest, ChangesThePasswordEvenIfThePageCloses) {
    auto profile = made<OwnProfileModel>();
    const auto old = app.accessToken();
    profile->changePassword("", "correct horse");
    runReadyTasks();
    EXPECT_TRUE(app.busy);
    profile.reset();
    EVENTUALLY(!app.busy && app.accessToken() != old);
    EXPECT_TRUE(app.signedIn);
}

TEST_F(ProfileTest, ReplacesALinkOnlyOnce) {
    const auto first = await(personalContactLink(session()));
    EXPECT_EQ(await(personalContactLink(session())), first);
    const auto second = await(personalContactLink(session(), first));
    EXPECT_NE(second, first);
    EXPECT_THROW(await(personalContactLink(session(), first)), std::exception);

    for (const char* const link :
         {"vynos://invite/short", "https://example.com/invite/abcdefghijklmnopqrstuv",
          " vynos://invite/abcdefghijklmnopqrstuv"}) {
        service.server.fault(
            "GET", "/api/v1/contacts/link",
            {.kind = Fault::refused, .status = 200, .body = QByteArray("{\"url\":\"") + link + "\"}"});
        EXPECT_THROW(await(personalContactLink(session())), std::exception) << link;
    }
}

TEST_F(ProfileTest, WaitsForALinkThatIsBeingReplaced) {
    const auto old = await(personalContactLink(session()));
    const QByteArray route = "/api/v1/contacts/link/replace";
    service.server.fault("POST", route, {.kind = Fault::held});
    {
        TaskScope page;
        page.start([session = session(), old]() -> Task<> { co_await personalContactLink(session, old); });
        EVENTUALLY(service.server.requests("POST", route).size() == 1);
    }
    QUrl shown;
    TaskScope page;
    page.start([&]() -> Task<> { shown = co_await personalContactLink(session()); });
    runReadyTasks();
    service.server.removeFault("POST", route);
    EVENTUALLY(!shown.isEmpty());
    EXPECT_NE(shown, old);
}

TEST_F(AccountSecurityTest, LinksAPhoneWithTheCodeSentToIt) {
    enter("(415) 555-0199");
    EXPECT_EQ(security->sentTo.value(), "+1 (415) 555-0199");
    EXPECT_EQ(security->wait, 30);
    security->verify("12345");
    EXPECT_FALSE(security->busy);
    security->verify(code == "000000" ? "111111" : "000000");
    EVENTUALLY(security->failure.value() == "Couldn’t verify the number. Try again.");
    security->verify(code);
    EVENTUALLY(security->phoneVerified && !security->busy);
    EXPECT_EQ(security->phone.value(), "+1 (415) 555-0199");
    EXPECT_TRUE(security->methods.value().startsWith("Phone, Email"));

    security->remove();
    EVENTUALLY(security->phone.value().isEmpty() && !security->busy);
}

TEST_F(AccountSecurityTest, ChecksTheAccountIfTheResponseIsLost) {
    enter("(415) 555-0198");
    service.server.fault("POST", "/api/v1/auth/otp/link", {.kind = Fault::handledThenCut});
    security->verify(code);
    EVENTUALLY(!security->busy && security->phoneVerified);
    EXPECT_EQ(security->failure.value(), "");
}

TEST_F(AccountSecurityTest, RemovesThePhoneEvenIfThePageCloses) {
    enter("(415) 555-0197");
    security->verify(code);
    EVENTUALLY(security->canRemove && !security->busy);
    security->remove();
    runReadyTasks();
    security.reset();
    EVENTUALLY(service.server.requests("DELETE", "/api/v1/auth/phone").size() == 1);
}
