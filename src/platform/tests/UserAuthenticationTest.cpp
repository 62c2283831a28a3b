#include "UserAuthentication.h"

#include "Awaiting.h"
#include "TestAuthority.h"

#include <QDBusArgument>

TEST(UserAuthentication, IsConfirmedByTheDesktop) {
    int asked = 0;
    const UserAuthentication::AskPassword cancel = [&](bool) -> Task<std::optional<QByteArray>> {
        ++asked;
        co_return std::nullopt;
    };
    const auto isConfirmed = [&] {
        return await(UserAuthentication::confirm("com.vyn.VynOS.unlock-vault", cancel));
    };
    EXPECT_FALSE(isConfirmed());
    EXPECT_EQ(asked, 1);

    TestAuthority authority;
    EXPECT_TRUE(isConfirmed());
    EXPECT_EQ(authority.asked.value(1), "com.vyn.VynOS.unlock-vault");
    const auto subject = authority.asked.value(0).value<QDBusArgument>();
    EXPECT_EQ(subject.currentSignature(), "(sa{sv})");
    authority.reply = TestAuthority::Reply::no;
    EXPECT_FALSE(isConfirmed());
    EXPECT_EQ(asked, 1);
    authority.reply = TestAuthority::Reply::cannotAsk;
    EXPECT_FALSE(isConfirmed());
    EXPECT_EQ(asked, 2);

    authority.asked.clear();
    authority.reply = TestAuthority::Reply::never;
    TaskScope scope;
    const auto asking = scope.start([&]() -> Task<> { co_await UserAuthentication::confirm("a", cancel); });
    EVENTUALLY(!authority.asked.isEmpty());
    asking.cancel();
    EVENTUALLY(authority.wasCancelled);
}

TEST(UserAuthentication, IsNotConfirmedByAWrongPassword) {
    std::vector<bool> asked;
    const auto tryTwice = [&](bool again) -> Task<std::optional<QByteArray>> {
        asked.push_back(again);
        co_return again ? std::nullopt : std::optional(QByteArray("wrong\n"));
    };
    EXPECT_FALSE(await(UserAuthentication::confirm("a", tryTwice)));
    EXPECT_EQ(asked, (std::vector{false, true}));
}
