#include "ChatInvitation.h"
#include "NetworkError.h"

#include <gtest/gtest.h>

using enum ChatInvitation::Action;

namespace {

const auto chat = QStringLiteral("00000000-0000-4000-8000-000000000001");
const auto other = QStringLiteral("00000000-0000-4000-8000-000000000002");
const QDateTime now = QDateTime::fromString("2026-03-01T10:00:00Z", Qt::ISODate);

/// An invitation from Ann to Bob that expires at eleven o'clock.
ChatInvitation invitation(const QString& status = "pending") {
    return {.conversationId = chat,
            .id = QUuid("{6F9619FF-8B86-D011-B42D-00CF4FC964FF}"),
            .group = {.name = "Club", .memberCount = 3},
            .inviter = {.id = "ann"},
            .invitee = {.id = "bob"},
            .status = status,
            .expiresAt = "2026-03-01T11:00:00Z"};
}

} // namespace

TEST(ChatInvitationTest, HasTheRightStateForEachPerson) {
    auto expired = invitation();
    expired.expiresAt = "2026-03-01T10:00:00.000Z";
    auto unreadable = invitation();
    unreadable.expiresAt = "soon";
    auto requested = invitation("accepted");
    requested.outcome = "requested";
    requested.expiresAt = expired.expiresAt;
    auto own = invitation();
    own.invitee.id = "ann";

    const struct {
        const char* about;
        ChatInvitation invitation;
        QString viewer;
        ChatInvitation::State state;
    } cases[]{
        {"new", invitation(), "bob", {"Group invitation", {join, decline}}},
        {"as its sender sees it", invitation(), "ann", {"Invitation sent", {withdraw}}},
        {"somebody else's", invitation(), "eve", {"Invitation unavailable", {}}},
        {"declined", invitation("declined"), "bob", {"Declined", {join}}},
        {"declined, as its sender sees it", invitation("declined"), "ann", {"Invitation sent", {withdraw}}},
        {"accepted", invitation("accepted"), "bob", {"Joined", {}}},
        {"accepted, and expired since", requested, "ann", {"Request sent", {}}},
        {"of another status", invitation("withdrawn"), "bob", {"Invitation unavailable", {}}},
        {"expiring now", expired, "bob", {"Invitation unavailable", {}}},
        {"with an unreadable end", unreadable, "bob", {"Invitation unavailable", {}}},
        {"to oneself", own, "ann", {"Invitation sent", {withdraw}}},
    };
    for (const auto& [about, invitation, viewer, state] : cases)
        EXPECT_EQ(invitation.state(viewer, now), state) << about;

    auto asked = invitation();
    EXPECT_EQ(asked.label(join), "Join");
    asked.requiresApproval = true;
    EXPECT_EQ(asked.label(join), "Request to Join");
    EXPECT_EQ(ChatInvitation::request(withdraw, asked.id).path,
              "/conversations/invitations/6f9619ff-8b86-d011-b42d-00cf4fc964ff");
}

TEST(ChatInvitationTest, ListsPendingInvitationsForEachSide) {
    const auto party = [](const ChatInvitation& invitation, const QString& viewer,
                          const std::optional<QString>& sentIn = {}) {
        const auto person = invitation.party(viewer, sentIn, now);
        return person ? person->id : "nobody";
    };
    EXPECT_EQ(party(invitation(), "bob"), "ann");
    EXPECT_EQ(party(invitation(), "ann"), "nobody");
    EXPECT_EQ(party(invitation(), "ann", chat), "bob");
    EXPECT_EQ(party(invitation(), "ann", other), "nobody");
    EXPECT_EQ(party(invitation(), "bob", chat), "nobody");
    EXPECT_EQ(party(invitation("declined"), "bob"), "nobody");
    auto lost = invitation();
    lost.conversationId = "club";
    EXPECT_EQ(party(lost, "bob"), "nobody");
}

TEST(ChatInvitationTest, DeterminesTheResultOfJoining) {
    const auto asked = invitation();
    EXPECT_EQ(asked.joinedGroup({chat, true, false}), chat);
    EXPECT_EQ(asked.joinedGroup({chat, false, true}), std::nullopt);
    for (const ChatInvitation::Acceptance& wrong :
         {ChatInvitation::Acceptance{other, true, false}, {chat, true, true}, {chat, false, false}})
        EXPECT_THROW(asked.joinedGroup(wrong), NetworkError);

    auto fresh = invitation("accepted");
    EXPECT_THROW(asked.proven(fresh), NetworkError);
    fresh.outcome = "joined";
    EXPECT_EQ(asked.proven(fresh), (ChatInvitation::Acceptance{chat, true, false}));
    fresh.inviter.id = "eve";
    EXPECT_THROW(asked.proven(fresh), NetworkError);
    auto pending = invitation();
    pending.outcome = "joined";
    EXPECT_THROW(asked.proven(pending), NetworkError);
}
