#include "NotificationPreferences.h"

#include "CapturedLog.h"
#include "Chat.h"
#include "ChatMessage.h"
#include "SignedInUser.h"

#include <gmock/gmock.h>

using service::Fault;

namespace {

const QByteArray settingsRoute = "/api/v1/notifications/settings";
const QByteArray categoriesRoute = "/api/v1/notifications/categories";

using Choice = NotificationPreferences::Choice;
using Values = NotificationPreferences::Values;

Values with(std::map<QString, std::map<QString, bool>> preferences, bool muteAll = false) {
    return {.account = {.muteAll = muteAll, .showPreview = true, .soundEnabled = true},
            .categories = {std::move(preferences)}};
}

class NotificationPreferencesTest : public testing::Test {
protected:
    size_t requests(const QByteArray& method, const QByteArray& route) {
        return nora.service.server.requests(method, route).size();
    }

    SignedInUser nora;
    NotificationPreferences& preferences = nora.restart().get<NotificationPreferences>();
};

} // namespace

TEST(NotificationValuesTest, DecideWhichMessagesCauseNotifications) {
    Chat chat, request;
    request.messageRequest = Chat::Request{.status = "pending", .recipientId = "nora"};
    ChatMessage mention;
    mention.mentions = std::vector<ChatMessage::Mention>{{.userId = "nora"}};
    const auto quiet = with({{"mentions", {{"push", false}}}, {"requests", {{"email", false}}}});
    EXPECT_TRUE(quiet.allows(chat, "nora"));
    EXPECT_FALSE(quiet.allows(chat, "nora", &mention));
    EXPECT_TRUE(quiet.allows(chat, "hana", &mention));
    EXPECT_TRUE(quiet.allows(request, "nora", &mention)) << "Message requests have their own setting.";
    EXPECT_TRUE(quiet.allows(request, "hana", &mention));
    EXPECT_TRUE(quiet.distinguishesMentions());
    request.messageRequest->status = "accepted";
    EXPECT_FALSE(quiet.allows(request, "nora", &mention));

    const auto muted = with({}, true);
    EXPECT_FALSE(muted.allows(chat, "nora"));
    EXPECT_FALSE(muted.distinguishesMentions());
    EXPECT_TRUE(muted.enabled(Choice::chats)) << "Muting doesn't change the other switches.";

    auto off = with({{"messages", {{"push", false}}}, {"mentions", {{"push", false}}}});
    EXPECT_TRUE(off.enabled(Choice::chats));
    off.categories.preferences["requests"]["push"] = false;
    EXPECT_FALSE(off.enabled(Choice::chats));
}

TEST_F(NotificationPreferencesTest, CallsAtTheSameTimeShareOneRequest) {
    TaskScope scope;
    scope.start(preferences.refresh());
    await(preferences.refresh());
    EXPECT_EQ(requests("GET", settingsRoute), 1u);
    ASSERT_TRUE(preferences.values.value());
    EXPECT_FALSE(preferences.loading);

    const CapturedLog log("Notifications");
    nora.service.server.fault("GET", categoriesRoute, {.kind = Fault::refused, .status = 503});
    await(preferences.refresh());
    EXPECT_TRUE(preferences.failed && preferences.values.value());
    EXPECT_EQ(log.lines().size(), 1);
    nora.service.server.removeFault("GET", categoriesRoute);
    await(preferences.refresh());
    EXPECT_FALSE(preferences.failed);
}

TEST_F(NotificationPreferencesTest, ShowsAChangeOnceConfirmed) {
    await(preferences.save(Choice::mute, true));
    EXPECT_EQ(requests("PATCH", settingsRoute), 0u) << "The settings aren't loaded yet.";
    await(preferences.refresh());

    TaskScope scope;
    scope.start(preferences.save(Choice::chats, false));
    runReadyTasks();
    EXPECT_EQ(preferences.saving.value(), Choice::chats);
    EXPECT_TRUE(preferences.values.value()->enabled(Choice::chats));
    await(preferences.save(Choice::likes, false));
    await(preferences.refresh());
    await(preferences.waitForChange());
    EXPECT_FALSE(preferences.values.value()->enabled(Choice::chats));
    EXPECT_TRUE(preferences.values.value()->enabled(Choice::likes));
    EXPECT_EQ(requests("PATCH", categoriesRoute), 3u);
    await(preferences.save(Choice::mute, true));
    EXPECT_TRUE(preferences.values.value()->account.muteAll);
}

TEST_F(NotificationPreferencesTest, LoadsTheCurrentValuesAfterAFailedChange) {
    const CapturedLog log("Notifications");
    await(preferences.refresh());
    nora.service.server.fault("PATCH", categoriesRoute, {.kind = Fault::handledThenCut, .times = 1});
    bool vanished = false;
    const auto change = preferences.values.addNotifier([&] { vanished |= !preferences.values.value(); });
    await(preferences.save(Choice::likes, false));
    EXPECT_FALSE(vanished) << "The page would jump without values.";
    EXPECT_TRUE(preferences.failed);
    ASSERT_TRUE(preferences.values.value());
    EXPECT_FALSE(preferences.values.value()->enabled(Choice::likes));
    EXPECT_FALSE(preferences.saving.value());
    // The response doesn't contain the change.
    nora.service.server.fault("PATCH", settingsRoute,
                              {.kind = Fault::refused,
                               .status = 200,
                               .body = R"({"mute_all":false,"show_preview":true,"sound_enabled":true})"});
    await(preferences.save(Choice::mute, true));
    EXPECT_TRUE(preferences.failed);
    EXPECT_FALSE(preferences.values.value()->account.muteAll);
}
