#include "VynReplyRetries.h"

#include "ChatDeliveryQueue.h"
#include "HistorySync.h"
#include "Outbox.h"
#include "SignedInUser.h"

using service::Fault;

namespace {

/// Nora writes to her agent, whose computer is off.
class VynReplyRetriesTest : public testing::Test {
protected:
    VynReplyRetriesTest() {
        clock.setDateTime(nora.service.world.now());
        auto& agents = nora.service.agents;
        agents.answer = [](const auto&, const auto&) { return QStringLiteral("Here."); };
        agents.hesitation = agents.thinkingTime = 1ms;
        agents.unreachable.insert(atlas);
    }
    Chat row() {
        const auto& chat = *nora.service.world.chats.find(conversation);
        return fromJson<Chat>(nora.service.chats.row(chat, nora.service.id("nora")), Keys::snakeCase);
    }
    void write(const QString& text) {
        chat->outbox.edit([&](auto& outbox) { outbox.push_back({.draft = {.text = text}}); });
        queue.deliver(chat);
    }
    void settle() {
        await(queue.finishDelivery(conversation));
        EXPECT_TRUE(chat->outbox.sends().empty());
    }
    void retry() { await(retries.retry(retries.first(conversation)->id, chat)); }
    /// The status of the chat's first pending message, or empty.
    QString status() const {
        const auto first = retries.first(conversation);
        EXPECT_FALSE(first && first->working);
        return first ? first->status : QString();
    }

    ManualClock clock;
    SignedInUser nora;
    const QString atlas = nora.service.agent("Atlas", "nora").id;
    const QString conversation = nora.service.direct("nora", "atlas");
    ChatDeliveryQueue& queue = nora.session().get<ChatDeliveryQueue>();
    std::shared_ptr<Conversation> chat = makeSharedDeletedLater<Conversation>(row(), nora.session());
    VynReplyRetries& retries = chat->session.get<VynReplyRetries>();
};

} // namespace

TEST_F(VynReplyRetriesTest, PassesAMessageOnWhenTheAgentIsBack) {
    write("Are you there?");
    write("Hello?");
    settle();
    EXPECT_EQ(chat->history.rows().size(), 2u);
    EXPECT_EQ(retries.first(conversation)->preview, "Are you there?");
    EXPECT_EQ(status(), "Saved. Vyn couldn’t receive this message.");
    retry();
    EXPECT_EQ(status(), "Vyn is still unavailable.");
    EXPECT_TRUE(retries.first(conversation)->available);

    nora.service.agents.unreachable.clear();
    retry();
    EXPECT_EQ(retries.first(conversation)->preview, "Hello?");
    nora.service.chats.post(
        *nora.service.world.chats.find(conversation),
        {.author = atlas,
         .content = service::textContent("Hello!"),
         .role = "assistant",
         .metadata = {{"settled_source_message_ids", QJsonArray{retries.first(conversation)->message}}}});
    await(chat->historySync.load({}));
    EXPECT_FALSE(retries.first(conversation));
    const auto& history = nora.service.chats.history(conversation);
    EXPECT_EQ(std::ranges::count(history, nora.service.id("nora"), &service::Message::author), 2);
}

TEST_F(VynReplyRetriesTest, OffersNoRetryAfterADay) {
    const std::pair<std::chrono::seconds, const char*> ages[] = {
        {-200s, "Vyn is still unavailable."}, // the clock of this computer is slow
        {86'339s, "Vyn is still unavailable."},
        {86'340s, "Saved. Retry expired."},
        {-24h, "Saved. Retry expired."},
    };
    for (const auto& [age, expected] : ages) {
        write("Are you there?");
        settle();
        const auto sent = chat->history.rows().back()->date();
        clock.setDateTime(sent->addMSecs(std::chrono::milliseconds(age).count()));
        retry();
        EXPECT_EQ(status(), expected);
        retries.dismiss(retries.first(conversation)->id, conversation);
    }
}

TEST_F(VynReplyRetriesTest, RemovesDeletedMessages) {
    write("first");
    settle();
    chat->history.remove(retries.first(conversation)->message);
    EXPECT_EQ(status(), "");

    nora.service.server.fault("POST", "/api/v1/vyn/conversations/{id}/chat",
                              {.kind = Fault::dripped, .span = 300ms});
    write("second");
    EVENTUALLY(nora.service.chats.history(conversation).size() == 2);
    chat->history.remove(nora.service.chats.history(conversation).back()->id);
    settle();
    EXPECT_EQ(status(), "");

    write("third");
    settle();
    EXPECT_NE(status(), "");
    nora.service.server.fault("GET", "/api/v1/messages/{message}", {.kind = Fault::refused, .status = 404});
    retry();
    EXPECT_EQ(status(), "");
}
