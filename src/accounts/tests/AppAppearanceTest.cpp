#include "AppAppearance.h"

#include "AccountSettings.h"
#include "CapturedLog.h"
#include "SignedInUser.h"

using service::Fault;

namespace {

const QByteArray appSettingsRoute = "/api/v1/users/me/settings";

class AppAppearanceTest : public testing::Test {
protected:
    /// The appearance after a restart of the program.
    AppAppearance& restarted() { return nora.restart().get<AppAppearance>(); }
    AccountSettings& settings() { return nora.session().get<AccountSettings>(); }
    service::Server& server() { return nora.service.server; }
    /// The settings that were sent to the service, one element for each request.
    QList<QJsonObject> changes() {
        QList<QJsonObject> sent;
        for (const auto& request : server().requests("PATCH", appSettingsRoute))
            sent.append(request.json()["app_settings"].toObject());
        return sent;
    }
    QJsonObject event(const QJsonValue& revision, const QString& mode) {
        return {{"type", "app_settings.changed"},
                {"payload", QJsonObject{{"user_id", nora.service.id("nora")},
                                        {"app_settings_revision", revision},
                                        {"app_settings", QJsonObject{{"app.dark_mode", mode}}}}}};
    }

    ManualClock clock;
    SignedInUser nora;
};

} // namespace

TEST_F(AppAppearanceTest, AppliesChangesImmediatelyAndSavesTheLastOne) {
    auto& appearance = restarted();
    appearance.chooseInk(AppAppearance::White);
    runReadyTasks();
    appearance.chooseInk(AppAppearance::Black);
    EXPECT_EQ(appearance.ink, AppAppearance::Black);
    EVENTUALLY(changes().size() == 2);
    EXPECT_EQ(changes()[1], (QJsonObject{{"app.chat.text_color", "black"}}));

    appearance.chooseBubble(AppAppearance::Blue);
    appearance.chooseBubble(AppAppearance::Green);
    EXPECT_EQ(appearance.ink, AppAppearance::Automatic)
        << "The chosen text colour may be invisible on the new bubble colour.";
    EVENTUALLY(changes().size() == 3);
    EXPECT_EQ(changes()[2], (QJsonObject{{"app.chat.message_bubble_color", "green"},
                                         {"app.chat.text_color", "automatic"}}));
}

TEST_F(AppAppearanceTest, SendsUnsavedChangesAfterTheNextConnection) {
    server().fault("PATCH", appSettingsRoute, {.kind = Fault::refused, .status = 503});
    restarted().choose(AppAppearance::Dark);
    EVENTUALLY(changes().size() == 1);

    auto& appearance = restarted();
    EXPECT_EQ(appearance.mode, AppAppearance::Dark);
    EXPECT_EQ(AppAppearance::lastMode(), AppAppearance::Dark);
    server().removeFault("PATCH", appSettingsRoute);
    settings().refresh();
    EVENTUALLY(changes().size() == 2);
    EXPECT_EQ(changes()[1], (QJsonObject{{"app.dark_mode", "dark"}}));
    EXPECT_EQ(appearance.mode, AppAppearance::Dark);
}

TEST_F(AppAppearanceTest, RetriesEvenIfTheRealtimeChannelStaysConnected) {
    auto& appearance = restarted();
    const struct {
        QByteArray method;
        std::function<void()> start;
    } cases[] = {{"PATCH", [&] { appearance.choose(AppAppearance::Dark); }},
                 {"GET", [this] { settings().refresh(); }}};
    for (const auto& [method, start] : cases) {
        server().fault(method, appSettingsRoute, {.kind = Fault::refused, .status = 503, .times = 1});
        const CapturedLog log("appearance");
        start();
        EVENTUALLY(!log.lines().isEmpty());
        runReadyTasks();
        clock.advance(30s);
        EVENTUALLY(server().requests(method, appSettingsRoute).size() == 2);
        EVENTUALLY(!settings().isUnconfirmed());
    }
}

TEST_F(AppAppearanceTest, AcceptsOnlyNewerEventsOfThisAccount) {
    auto& appearance = restarted();
    auto foreign = event(7, "dark");
    foreign["payload"] = QJsonObject{{"user_id", "somebody"}, {"app_settings_revision", 7}};
    for (const auto& news :
         {foreign, event(true, "dark"), event("7", "dark"), event(7, "pink"), event(-1, "dark")})
        settings().receive(news);
    EXPECT_EQ(appearance.mode, AppAppearance::System);

    settings().receive(event(7, "dark"));
    EXPECT_EQ(appearance.mode, AppAppearance::Dark);
    settings().receive(event(7, "light"));
    settings().receive(event(6, "light"));
    EXPECT_EQ(appearance.mode, AppAppearance::Dark);
    // Some services send the event without an envelope.
    settings().receive(event(8, "light")["payload"].toObject());
    EXPECT_EQ(appearance.mode, AppAppearance::Light);
}

TEST_F(AppAppearanceTest, EventsDoNotReplaceUnsavedChanges) {
    server().fault("PATCH", appSettingsRoute, {.kind = Fault::refused, .status = 503, .times = 1});
    const CapturedLog log("appearance");
    auto& appearance = restarted();
    appearance.choose(AppAppearance::Dark);
    EVENTUALLY(!log.lines().isEmpty());
    settings().receive(event(1, "light"));
    EXPECT_EQ(appearance.mode, AppAppearance::Dark);
    EVENTUALLY(changes().size() == 2);
    EXPECT_EQ(appearance.mode, AppAppearance::Dark);
}
