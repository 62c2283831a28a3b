#include "BrowserLogin.h"
#include "Awaiting.h"
#include "Clock.h"
#include "Failure.h"

#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QUrlQuery>
#include <gmock/gmock.h>

TEST(BrowserLogin, AcceptsOnlyTheExpectedCallback) {
    const auto parse = [](const QByteArray& line) { return BrowserLogin::parse(line + "\r\n\r\n", "S"); };
    const auto tokens = parse("GET /callback?state=S&token=a+b&refresh_token=r HTTP/1.1");
    ASSERT_TRUE(tokens);
    EXPECT_EQ(tokens->accessToken, "a+b");
    EXPECT_EQ(tokens->refreshToken, "r");
    for (const QByteArray line : {
             "GET /callback?state=X&token=a HTTP/1.1",
             "GET /callback?state=S&token=a&error=1 HTTP/1.1",
             "GET /callback?state=S&token= HTTP/1.1",
             "GET /callback?state=S&token=a&token=b HTTP/1.1",
             "GET /callback?state=S&token=a%20b HTTP/1.1",
             "GET /callback/?state=S&token=a HTTP/1.1",
             "get /callback?state=S&token=a HTTP/1.1",
             "POST /callback?state=S&token=a HTTP/1.1",
             "GET /callback?state=S&token=a",
         })
        EXPECT_FALSE(parse(line)) << line.constData();
}

TEST(BrowserLogin, FailsIfTheBrowserCannotBeOpenedOrDoesNotAnswer) {
    ManualClock clock;
    const std::pair<bool, QString> cases[] = {{false, "The address could not be opened."},
                                              {true, "The request timed out."}};
    for (const auto& [opens, failure] : cases) {
        QString shown;
        BrowserLogin login("S");
        TaskScope scope;
        scope.start([&]() -> Task<> {
            try {
                co_await login.tokens(false, [&](const QUrl&) { return opens; });
            } catch (const std::exception& error) {
                shown = describe(error);
            }
        });
        clock.advance(299s);
        EXPECT_EQ(shown.isEmpty(), opens);
        clock.advance(1s);
        EXPECT_EQ(shown, failure);
    }
}

TEST(BrowserLogin, WaitsForTheBrowserAndAnswersIt) {
    QUrl opened;
    QNetworkAccessManager browser;
    const auto callBack = [&](const QString& state) {
        QUrl url(QUrlQuery(opened).queryItemValue("redirect_uri"));
        url.setQuery("state=" + state + "&token=T");
        return std::unique_ptr<QNetworkReply>(browser.get(QNetworkRequest(url)));
    };
    std::unique_ptr<QNetworkReply> refused, accepted;
    const auto open = [&](const QUrl& url) {
        opened = url;
        refused = callBack("wrong");
        QObject::connect(refused.get(), &QNetworkReply::finished, [&] { accepted = callBack("S"); });
        return true;
    };
    const auto signIn = [&]() -> Task<TokenResponse> {
        BrowserLogin login("S");
        co_return co_await login.tokens(true, open);
    };
    EXPECT_EQ(await(signIn()).accessToken, "T");
    EXPECT_EQ(QUrlQuery(opened).queryItemValue("addAccount"), "1");
    EVENTUALLY(accepted->isFinished());
    EXPECT_THAT(accepted->readAll().toStdString(), testing::StartsWith("Return to Vyn OS"));
    EXPECT_EQ(refused->attribute(QNetworkRequest::HttpStatusCodeAttribute), 400);
}
