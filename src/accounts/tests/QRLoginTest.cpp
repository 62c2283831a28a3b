#include "QRLogin.h"
#include "Awaiting.h"
#include "Clock.h"
#include "NetworkClient.h"
#include "TestService.h"

namespace {

const QString session(43, 'a');
const QString address = "vynos://auth?session=" + session;
const QJsonObject pending{{"status", "pending"}};

} // namespace

TEST(QRLogin, FailsAfterInvalidAndNegativeResponses) {
    const struct {
        QString session;
        QString address;
        int lifetime;
        QJsonObject answer;
        QString shown;
        bool displayed;
    } cases[] = {
        {session, address, 0, pending, "QR code expired", false},
        {session, address, 5, pending, "QR code expired", true},
        {session, address + "&to=me", 60, pending, "Unexpected response. Try again.", false},
        {session + "a", address + "a", 60, pending, "Unexpected response. Try again.", false},
        {session, address, 60, {{"status", "authorized"}}, "Unexpected response. Try again.", true},
        {session, address, 60, {{"status", "denied"}}, "Sign-in declined", true},
    };
    ManualClock clock;
    TestService service;
    for (const auto& expected : cases) {
        service.server.route("POST", "/api/v1/auth/qr/init", [&](const auto&, auto reply) {
            reply.json(QJsonObject{{"session_id", expected.session},
                                   {"qr_url", expected.address},
                                   {"expires_in", expected.lifetime}});
        });
        service.server.route("GET", "/api/v1/auth/qr/status/{id}",
                             [&](const auto&, auto reply) { reply.json(expected.answer); });
        QString shown;
        bool displayed = false;
        TaskScope scope;
        scope.start([&]() -> Task<> {
            try {
                co_await QRLogin::authorize(std::make_shared<NetworkClient>(),
                                            [&](const QString&) { displayed = true; });
            } catch (const std::exception& error) {
                shown = describe(error);
            }
        });
        EXPECT_TRUE(waitUntil([&] {
            if (displayed)
                clock.advance(1s);
            return !shown.isEmpty();
        }));
        EXPECT_EQ(shown, expected.shown);
        EXPECT_EQ(displayed, expected.displayed) << qPrintable(expected.shown);
    }
}
