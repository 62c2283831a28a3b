#include "AccountPrivacy.h"

#include "SignedInUser.h"

using service::Fault;

namespace {

const QByteArray settingsRoute = "/api/v1/users/me/settings";
const QByteArray meRoute = "/api/v1/users/me";

using Setting = AccountPrivacy::Setting;
using Audience = DiscoverySetting::Audience;

class AccountPrivacyTest : public testing::Test {
protected:
    size_t requests(const QByteArray& method, const QByteArray& route) {
        return server().requests(method, route).size();
    }
    service::Server& server() { return nora.service.server; }

    SignedInUser nora;
    AccountPrivacy& privacy = nora.restart().get<AccountPrivacy>();
};

} // namespace

TEST_F(AccountPrivacyTest, ChangesASettingOnlyAfterTheServiceHasConfirmedIt) {
    await(privacy.update(Setting::lastSeen, false));
    EXPECT_EQ(requests("PATCH", settingsRoute), 0u) << "The settings haven't been loaded yet.";
    await(privacy.refresh());
    const auto before = privacy.values.value().value();
    await(privacy.update(Setting::lastSeen, before.showLastSeen));
    EXPECT_EQ(requests("PATCH", settingsRoute), 0u);

    TaskScope scope;
    // The response to this request is older than the change.
    scope.start(privacy.refresh());
    scope.start(privacy.update(Setting::lastSeen, !before.showLastSeen));
    runReadyTasks();
    EXPECT_TRUE(privacy.saving);
    EXPECT_EQ(privacy.values.value(), before);
    EVENTUALLY(!privacy.saving);
    EXPECT_EQ(privacy.values.value()->showLastSeen, !before.showLastSeen);
    EXPECT_EQ(server().requests("PATCH", settingsRoute)[0].json().size(), 1);
}

TEST_F(AccountPrivacyTest, ShowsTheActualSettingAfterAFailure) {
    await(privacy.refresh());
    const auto before = privacy.values.value()->showReadReceipts;
    server().fault("PATCH", settingsRoute, {.kind = Fault::handledThenCut, .times = 1});
    await(privacy.update(Setting::receipts, !before));
    EXPECT_NE(privacy.error, "");
    EXPECT_EQ(privacy.values.value()->showReadReceipts, !before);
    await(privacy.refresh());
    EXPECT_EQ(privacy.error, "");
}

TEST_F(AccountPrivacyTest, ChangesWhoCanFindThePerson) {
    auto& profile = privacy.profile;
    await(profile.save(Audience::contacts));
    EXPECT_EQ(requests("PATCH", meRoute), 0u);
    await(profile.refresh());
    EXPECT_EQ(profile.value.value(), Audience::everyone);
    await(profile.save(Audience::contacts));
    EXPECT_EQ(profile.choice, 1);
    EXPECT_FALSE(profile.failed);

    server().fault("PATCH", meRoute, {.kind = Fault::refused, .status = 503, .times = 1});
    await(profile.save(Audience::nobody));
    EXPECT_TRUE(profile.failed);
    EXPECT_EQ(profile.value.value(), Audience::contacts);

    await(privacy.number.refresh());
    await(privacy.number.save(Audience::contacts));
    EXPECT_EQ(privacy.number.value.value(), Audience::everyone) << "Phone numbers don't have this option.";
    await(privacy.number.save(Audience::nobody));
    EXPECT_EQ(privacy.number.choice, 0);
}
