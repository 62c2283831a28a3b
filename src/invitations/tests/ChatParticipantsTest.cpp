#include "ChatParticipants.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

Person person(const QString& id, const QString& name, const char* kind = "person") {
    return {.id = id, .displayName = name, .username = id, .kind = kind};
}

std::vector<QString> ids(const std::vector<Person>& people) {
    std::vector<QString> ids;
    for (const auto& one : people)
        ids.push_back(one.id);
    return ids;
}

} // namespace

TEST(ChatParticipantsTest, ListsEachPersonOnce) {
    const auto scout = person("scout", "Scóut", "agent");
    const auto ledger = person("ledger", "Ledger Two", "agent");
    const auto theirs = person("atlas", "Atlas", "ai_resident");
    const auto omar = person("omar", "Omar");
    auto renamed = scout;
    renamed.displayName = "Old name";
    ChatParticipants::Choice choice{.vyns = {scout, ledger, scout},
                                    .contacts = {omar, scout, theirs, omar},
                                    .selected = {renamed, omar},
                                    .excluded = {"omar"},
                                    .query = "@@scout"};
    const ChatParticipants found(choice);
    EXPECT_THAT(ids(found.owned), ElementsAre("scout"));
    EXPECT_THAT(ids(found.others), ElementsAre("atlas"));
    ASSERT_THAT(ids(found.selected), ElementsAre("scout"));
    EXPECT_EQ(found.selected[0].displayName, "Scóut");
    choice.query = " two  ledg ";
    EXPECT_THAT(ids(ChatParticipants(choice).owned), ElementsAre("ledger"));
    choice.query = "@ ";
    choice.adding = true;
    EXPECT_THAT(ids(ChatParticipants(choice).owned), ElementsAre("scout", "ledger"));
    EXPECT_TRUE(ChatParticipants(choice).others.empty());
}

TEST(ChatParticipantsTest, OtherPeoplesAgentsCanOnlyBeSelectedAlone) {
    const auto own = person("scout", "Scout", "agent");
    const auto theirs = person("atlas", "Atlas", "agent");
    const auto omar = person("omar", "Omar");
    const auto with = [&](std::vector<Person> selected, bool adding) {
        return ChatParticipants({.vyns = {own}, .selected = std::move(selected), .adding = adding});
    };
    EXPECT_FALSE(with({}, false).canSubmit());
    EXPECT_TRUE(with({}, false).canSelect(theirs));
    EXPECT_FALSE(with({}, true).canSelect(theirs));
    EXPECT_TRUE(with({theirs}, false).canSubmit());
    EXPECT_FALSE(with({theirs}, false).canSelect(omar));
    EXPECT_TRUE(with({theirs}, false).canSelect(theirs));
    EXPECT_FALSE(with({omar}, false).canSelect(theirs));
    EXPECT_TRUE(with({omar}, false).canSelect(own));
    EXPECT_TRUE(with({omar, own}, true).canSubmit());
    EXPECT_FALSE(with({theirs}, true).canSubmit());
}
