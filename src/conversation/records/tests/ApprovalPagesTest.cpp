#include "ApprovalPages.h"

#include "AgentActs.h"
#include "NetworkError.h"
#include "SignedInUser.h"

namespace {

class ApprovalPagesTest : public testing::Test {
protected:
    QJsonObject record(const QString& id, const QJsonObject& changes = {}) const {
        auto content = service::approval(scout, id, "Shall I?");
        for (auto change = changes.begin(); change != changes.end(); ++change)
            content[change.key()] = change.value();
        return {{"id", id},
                {"agent_user_id", scout.id},
                {"content", content},
                {"created_at", "2027-01-01T00:00:00Z"},
                {"can_answer", id != "past"},
                {"card_available", true}};
    }
    void answerWith(const QJsonArray& items, bool more = false) {
        nora.service.server.fault("GET", "/api/v1/users/me/agents/{agent}/asks",
                                  {.kind = service::Fault::refused,
                                   .status = 200,
                                   .body = compactJson(QJsonObject{{"items", items}, {"has_more", more}})});
    }
    ApprovalPages next(const ApprovalPages& pages = {}, bool history = false) {
        return await(ApprovalPages::next(pages, nora.session(), scout.id, {.history = history}));
    }
    static QString ids(const ApprovalPages& pages) {
        QStringList ids;
        for (const auto& record : pages.items)
            ids += record.id;
        return ids.join(' ');
    }

    SignedInUser nora;
    const service::Account& scout = nora.service.agent("scout", "nora");
};

} // namespace

TEST_F(ApprovalPagesTest, SeparatesPendingFromSettledApprovals) {
    const QJsonObject grant{{"provider", "spotify"}};
    answerWith({record("open"), record("open"), record("past"), record("state", {{"status_only", true}}),
                record("old", {{"legacy_read_only", true}}), record("music", {{"integration_grant", grant}}),
                record("settled", {{"status", "expired"}, {"integration_grant", grant}}),
                record("question", {{"kind", "choice"}, {"creator_user_id", "omar"}})});
    EXPECT_EQ(ids(next()), "open");
    EXPECT_EQ(ids(next({}, true)), "settled");
    EXPECT_FALSE(next().items.front().destination());
}

TEST_F(ApprovalPagesTest, ContinuesAfterThePreviousPage) {
    answerWith({record("a"), record("past")}, true);
    const auto first = next();
    EXPECT_TRUE(first.hasMore);
    answerWith({record("a"), record("b")}, true);
    const auto second = next(first);
    EXPECT_EQ(ids(second), "a b");
    const auto asked = nora.service.server.requests("GET", "/api/v1/users/me/agents/{agent}/asks");
    EXPECT_EQ(asked.back().parameter("offset"), "2");
    EXPECT_EQ(asked.back().parameter("limit"), "100");
    // Without new records, loading would never end.
    EXPECT_THROW(next(second), NetworkError);
}

TEST_F(ApprovalPagesTest, RejectsApprovalsOfOtherAgentsAndAccounts) {
    auto foreign = record("a");
    foreign["agent_user_id"] = "another agent";
    for (const auto& wrong : {foreign, record("a", {{"creator_user_id", "omar"}}),
                              record("a", {{"creator_user_id", QJsonValue::Null}}),
                              record("a", {{"agent_user_id", "another agent"}})}) {
        answerWith({wrong});
        EXPECT_THROW(next(), NetworkError);
    }
}

TEST_F(ApprovalPagesTest, LoadsThePendingApprovalsOfAllAgents) {
    const auto& atlas = nora.service.agent("atlas", "nora");
    const auto ask = [&](const service::Account& agent, const QString& title) {
        const auto chat = nora.service.direct("nora", agent.username);
        nora.service.agents.ask(*nora.service.world.chats.find(chat),
                                {.author = agent.id,
                                 .content = service::approval(agent, title, "Shall I?"),
                                 .role = "assistant"});
        nora.service.world.advance(std::chrono::minutes(1));
    };
    ask(atlas, "First");
    ask(scout, "Second");
    ask(atlas, "Third");
    QStringList found;
    for (const auto& record : await(ApprovalRecord::pending(nora.session())))
        found += record.name + ": " + record.heading();
    EXPECT_EQ(found, QStringList({"atlas: Third", "scout: Second", "atlas: First"}));
}
