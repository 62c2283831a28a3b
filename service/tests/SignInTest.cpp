#include "ApiClient.h"

#include <QDir>
#include <QSslSocket>
#include <QTemporaryDir>
#include <QUrlQuery>
#include <unistd.h>

using namespace std::chrono_literals;

TEST(SignIn, ByEmailCode) {
    Service service;
    ApiClient client(service);
    ASSERT_EQ(client.post("/auth/email-code/request", {{"email", "Nora@example.com"}}).status, 200);
    const auto code = service.code("nora@example.com");
    ASSERT_EQ(code.size(), 6);

    const auto wrong = code == "000000" ? "000001" : "000000";
    EXPECT_EQ(client.post("/auth/email-code/login", {{"email", "nora@example.com"}, {"code", wrong}}).status,
              401);
    const auto login = client.post("/auth/email-code/login", {{"email", "nora@example.com"}, {"code", code}});
    client.token = login["tokens"]["access_token"].toString();
    EXPECT_EQ(client.get("/auth/me")["email"], "nora@example.com");
    EXPECT_EQ(client.post("/auth/email-code/login", {{"email", "nora@example.com"}, {"code", code}}).status,
              401)
        << "a code only works once";
}

TEST(SignIn, PausesAfterWrongCodesEvenIfNewOnesAreSent) {
    Service service;
    ApiClient client(service);
    const auto status = [&](bool right) {
        client.post("/auth/email-code/request", {{"email", "nora@example.com"}});
        const auto code = service.code("nora@example.com");
        const auto other = code == "000000" ? "000001" : "000000";
        return client
            .post("/auth/email-code/login", {{"email", "nora@example.com"}, {"code", right ? code : other}})
            .status;
    };
    for (int guess = 0; guess < 5; ++guess)
        EXPECT_EQ(status(false), 401);
    EXPECT_EQ(status(true), 429);
    service.world.advance(1min);
    EXPECT_EQ(status(true), 200);
}

TEST(SignIn, CodesAndTokensExpire) {
    Service service;
    ApiClient client(service, "nora");
    client.post("/auth/email-code/request", {{"email", "nora@example.com"}});
    service.world.advance(10min);
    const QJsonObject login{{"email", "nora@example.com"}, {"code", service.code("nora@example.com")}};
    EXPECT_EQ(client.post("/auth/email-code/login", login).status, 401);
    EXPECT_EQ(client.get("/auth/me").status, 200);
    service.world.advance(50min);
    EXPECT_EQ(client.get("/auth/me").status, 401);
}

TEST(SignIn, RefreshTokensWorkOnce) {
    Service service;
    ApiClient client(service);
    const QJsonObject old{{"refresh_token", *service.signIn("nora").refreshToken}};
    const auto renewed = client.post("/auth/refresh", old);
    client.token = renewed["access_token"].toString();
    EXPECT_EQ(client.get("/auth/me").status, 200);
    EXPECT_EQ(client.post("/auth/refresh", old).status, 401);
    service.sessions.expire(service.id("nora"));
    EXPECT_EQ(client.get("/auth/me").status, 401);
    client.token = renewed["refresh_token"].toString();
    EXPECT_EQ(client.get("/auth/me").status, 401) << "a refresh token is no access token";
    EXPECT_EQ(client.post("/auth/refresh", {{"refresh_token", client.token}}).status, 200);
}

TEST(SignIn, RenewalsCanBeRepeatedIfTheResponseWasLost) {
    Service service;
    ApiClient client(service);
    const auto renew = [&](const QJsonValue& token) {
        return client.post("/auth/refresh", {{"refresh_token", token}});
    };
    const auto old = *service.signIn("nora").refreshToken;
    const auto lost = renew(old), renewed = renew(old);
    // The commands of the agent tool share a sign-in, and may renew it at the same time. Both get the same
    // tokens, because either of them may be the last to store its tokens.
    EXPECT_EQ(renewed["access_token"], lost["access_token"]);
    EXPECT_EQ(renewed["refresh_token"], lost["refresh_token"]);
    // The new refresh token also works if the new access token was never used, for example because it expired
    // while the computer slept.
    EXPECT_EQ(renew(renewed["refresh_token"]).status, 200);
    EXPECT_EQ(renew(old).status, 401);
}

TEST(SignIn, InTheBrowserOnlyRedirectsToThisComputer) {
    Service service;
    ApiClient client(service);
    const auto nora = service.id("nora");
    const auto choose = [&](const QByteArray& target, const QString& code = {}) {
        auto form =
            "account=" + nora.toUtf8() + "&state=A%2BB&redirect_uri=" + QUrl::toPercentEncoding(target);
        if (!code.isEmpty())
            form += "&code=" + code.toUtf8();
        return client.send("POST", "/login", form, "application/x-www-form-urlencoded");
    };
    const auto page =
        client.send("GET", "/login?from=desktop&state=S&redirect_uri=http://127.0.0.1:4711/callback", {}, {});
    EXPECT_THAT(page.body.toStdString(), testing::HasSubstr(nora.toStdString()));

    const QByteArray program = "http://127.0.0.1:4711/callback";
    EXPECT_EQ(choose(program).location, "") << "choosing Nora isn't enough to sign in";
    EXPECT_EQ(choose(program, "wrong").status, 401);
    const QUrl target(choose(program, service.code("nora@example.com")).location);
    EXPECT_EQ(target.toString(QUrl::RemoveQuery), "http://127.0.0.1:4711/callback");
    const QUrlQuery query(target);
    EXPECT_EQ(query.queryItemValue("state", QUrl::FullyDecoded), "A+B");
    client.token = query.queryItemValue("token");
    EXPECT_EQ(client.get("/auth/me")["id"], nora);

    for (const auto* address : {"https://example.com/callback", "http://127.0.0.1.example.com:80/",
                                "http://a@127.0.0.1:1/", "http://127.0.0.1/callback"})
        EXPECT_EQ(choose(address).status, 400) << address;
}

TEST(SignIn, OnAnotherDevice) {
    Service service;
    ApiClient client(service);
    const auto begin = [&] {
        const auto login = client.post("/auth/qr/init");
        EXPECT_EQ(login["session_id"].toString().size(), 43);
        EXPECT_EQ(login["qr_url"], "vynos://auth?session=" + login["session_id"].toString());
        return login["session_id"].toString();
    };
    const auto answer = [&](const QString& login, const QString& account, const QString& code = {}) {
        auto form = "session=" + login.toUtf8() + "&account=" + account.toUtf8();
        if (!code.isEmpty())
            form += "&code=" + code.toUtf8();
        client.send("POST", "/device", form, "application/x-www-form-urlencoded");
        return client.get("/auth/qr/status/" + login);
    };
    const auto approved = begin();
    EXPECT_EQ(client.get("/auth/qr/status/" + approved)["status"], "pending");
    EXPECT_EQ(answer(approved, service.id("nora"))["status"], "pending");
    const auto tokens = answer(approved, service.id("nora"), service.code("nora@example.com"));
    EXPECT_EQ(tokens["status"], "authorized");
    EXPECT_EQ(answer(begin(), {})["status"], "denied");
    const auto late = begin();
    service.world.advance(2min);
    EXPECT_EQ(client.get("/auth/qr/status/" + late)["status"], "expired");

    client.token = tokens["access_token"].toString();
    EXPECT_EQ(client.get("/auth/me")["username"], "nora");
}

TEST(SignIn, RefusesAmbiguousAndForeignDevices) {
    Service service;
    ApiClient client(service);
    const auto begin = [&] { return client.post("/auth/qr/init")["session_id"].toString(); };
    const auto offers = [&](const QString& login) {
        return client.send("GET", "/device", {}, {}).body.contains(login.toUtf8());
    };
    const auto own = begin();
    EXPECT_TRUE(offers(own));
    const auto other = begin();
    EXPECT_FALSE(offers(own) || offers(other)) << "it is unclear which of them is meant";
    service.world.advance(20s);
    client.get("/auth/qr/status/" + own);
    EXPECT_TRUE(offers(own)) << "the other program has gone";

    if (getuid() != 0)
        GTEST_SKIP() << "Only root can connect as another user.";
    QSslSocket stranger;
    stranger.setPeerVerifyMode(QSslSocket::VerifyNone);
    const auto host = service.server.host().split(':');
    ASSERT_EQ(seteuid(65534), 0);
    stranger.connectToHostEncrypted(host[0], host[1].toUShort());
    ASSERT_EQ(seteuid(0), 0);
    stranger.write("POST /api/v1/auth/qr/init HTTP/1.1\r\nHost: localhost\r\nContent-Length: 0\r\n\r\n");
    EXPECT_TRUE(waitUntil([&] { return stranger.canReadLine(); }));
    EXPECT_EQ(stranger.readLine(), "HTTP/1.1 403 Refused\r\n");
}

TEST(SignIn, RefusesInvalidRequests) {
    Service service;
    ApiClient client(service);
    for (const auto& body :
         {QJsonObject{{"mail", "nora@example.com"}}, QJsonObject{{"email", 5}},
          QJsonObject{{"email", "nora@example.com"}, {"emial", "x"}}, QJsonObject{{"email", "nora"}}})
        EXPECT_EQ(client.post("/auth/email-code/request", body).status, 400)
            << QJsonDocument(body).toJson().data();
}

TEST(Profile, StoresANewNameAndPicture) {
    Service service;
    ApiClient client(service, "nora");
    service.person("maya");
    EXPECT_EQ(client.patch("/users/me", {{"display_name", "Nora Vance"}, {"username", "nora.v"}})["username"],
              "nora.v");
    EXPECT_EQ(client.patch("/users/me", {{"username", "Maya"}}).status, 409);
    const auto profile = ApiClient(service).get("/users/public/Nora.V");
    EXPECT_EQ(profile["user"]["display_name"], "Nora Vance");

    const auto picture = QByteArray::fromBase64("R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7");
    const auto form = "--b\r\nContent-Disposition: form-data; name=\"file\"; filename=\"avatar.jpg\"\r\n"
                      "Content-Type: image/jpeg\r\n\r\n" +
                      picture + "\r\n--b--\r\n";
    const auto upload =
        client.send("POST", "/api/v1/users/me/avatar", form, "multipart/form-data; boundary=b");
    EXPECT_EQ(ApiClient(service).send("GET", QUrl(upload["avatar_url"].toString()).path(), {}, {}).body,
              picture);
}

TEST(Settings, ReachEveryDeviceWithARevision) {
    Service service;
    ApiClient client(service, "nora");
    ChannelClient device(service, client);
    EXPECT_EQ(client.get("/users/me/settings")["app_settings_revision"], 0);
    const QJsonObject dark{{"app.dark_mode", "dark"}};
    EXPECT_EQ(client.patch("/users/me/settings", {{"app_settings", dark}})["app_settings"], dark);
    const auto event = device.receive("app_settings.changed")["payload"];
    EXPECT_EQ(event["app_settings_revision"], 1);
    EXPECT_EQ(event["user_id"], service.id("nora"));
    EXPECT_EQ(
        client.patch("/users/me/settings", {{"app_settings", QJsonObject{{"app.dark_mode", 1}}}}).status,
        400);
}

TEST(Profile, PasswordChangeEndsOtherSessions) {
    Service service;
    ApiClient client(service, "nora"), other(service, "nora");
    const auto first = client.post("/auth/password", {{"new_password", "correct horse"}});
    EXPECT_EQ(first["user"]["has_password"], true);
    EXPECT_EQ(other.get("/auth/me").status, 401);
    client.token = first["tokens"]["access_token"].toString();
    EXPECT_EQ(client.post("/auth/password", {{"new_password", "battery staple"}}).status, 400);
    EXPECT_EQ(client
                  .post("/auth/password",
                        {{"new_password", "battery staple"}, {"current_password", "correct horse"}})
                  .status,
              200);
}

TEST(Service, HidesItsFolderFromOtherUsers) {
    const QTemporaryDir home;
    const auto folder = home.filePath("state");
    ASSERT_TRUE(QDir().mkdir(folder));
    QFile::setPermissions(folder, QFile::Permissions(0x7755));
    const Service service(folder, 0);
    EXPECT_EQ(QFile::permissions(folder) & 0xff, 0);
}

TEST(Service, RestoresItsDataAfterARestart) {
    const QTemporaryDir folder;
    QString token, chat;
    {
        Service service(folder.path(), 0);
        token = service.signIn("nora").accessToken;
        chat = service.group("Book club", {"nora", "hana"});
        service.say(chat, "hana", "Chapter nine!");
    }
    Service service(folder.path(), 0);
    EXPECT_EQ(service.sessions.owner(token)->username, "nora");
    ASSERT_EQ(service.chats.history(chat).size(), 1);
    EXPECT_EQ(service::textOf(*service.chats.history(chat).front()), "Chapter nine!");
}
