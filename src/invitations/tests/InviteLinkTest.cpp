#include "InviteLink.h"
#include "Hosts.h"
#include "NetworkError.h"

#include <gtest/gtest.h>

namespace {

const QDateTime today = QDateTime::fromString("2026-03-01T10:00:00Z", Qt::ISODate);

} // namespace

TEST(InviteLinkTest, OffersOnlyOpenInvitationsOfTheAccount) {
    const InviteLink::Personal good{
        .code = "a-1_B", .creatorId = "ann", .isValid = true, .expiresAt = "2026-03-01T10:00:01Z"};
    const auto link = good.link("ann", today);
    ASSERT_TRUE(link);
    EXPECT_EQ(link->address, "https://" + Hosts::current().web + "/invite/a-1_B");
    EXPECT_EQ(link->code, link->address);

    const auto changed = [&](auto change) {
        auto copy = good;
        change(copy);
        return copy.link("ann", today).has_value();
    };
    EXPECT_FALSE(good.link("bob", today));
    EXPECT_FALSE(changed([](auto& one) { one.isValid = false; }));
    EXPECT_FALSE(changed([](auto& one) { one.note = "For Bob"; }));
    EXPECT_FALSE(changed([](auto& one) { one.targetEmail = ""; }));
    EXPECT_FALSE(changed([](auto& one) { one.creatorId.reset(); }));
    EXPECT_FALSE(changed([](auto& one) { one.expiresAt = "2026-03-01T10:00:00Z"; }));
    EXPECT_TRUE(changed([](auto& one) { one.expiresAt.reset(); }));
    for (const auto* code : {"", "a b", "a/b", "é"})
        EXPECT_FALSE(changed([&](auto& one) { one.code = QString::fromUtf8(code); })) << code;
}

TEST(InviteLinkTest, DescribesHowToJoinAGroup) {
    InviteLink::Group group{
        .conversationId = "c", .inviteCode = "7", .invitesEnabled = true, .joinPolicy = "open_qr"};
    auto link = group.link("c");
    ASSERT_TRUE(link);
    EXPECT_EQ(link->address, "https://" + Hosts::current().web + "/join/7");
    EXPECT_EQ(link->code, "vynos://join/7");
    EXPECT_EQ(link->explanation, "Anyone with this link can join the group.");
    EXPECT_THROW(group.link("other"), NetworkError);

    // An expired link is still returned, so that an admin can replace it.
    group.inviteCodeExpiresAt = "2026-03-01T10:00:00.000Z";
    group.joinPolicy = "approval_required";
    link = group.link("c");
    ASSERT_TRUE(link);
    EXPECT_FALSE(link->isValidAt(today));
    EXPECT_EQ(link->explanation, "An admin must approve each request to join.");

    group.inviteCode.reset();
    EXPECT_THROW(group.link("c"), NetworkError);
    group.invitesEnabled = false;
    EXPECT_FALSE(group.link("c"));
}
