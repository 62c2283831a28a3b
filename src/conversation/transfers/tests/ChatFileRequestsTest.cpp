#include "ChatFileRequests.h"
#include "ChatHistory.h"
#include "MessageActions.h"
#include "StoreTest.h"
#include "ViewTest.h"

using service::Fault;

namespace {

constexpr auto path = "/home/atlas/Report.pdf";

/// Atlas mentions a file on its computer, and Nora requests it.
class ChatFileRequestsTest : public StoreTest {
protected:
    ChatFileRequestsTest() {
        nora.service.world.storeMedia(
            {.id = service::newId(), .owner = atlas.id, .name = "Report.pdf", .type = "file"}, "Numbers");
        nora.service.agents.answer = [](const service::Account&, const service::Message&) { return "Yes"; };
        nora.service.agents.thinkingTime = 1ms;
        connect();
        EVENTUALLY(store->inbox.loaded);
    }

    std::shared_ptr<Conversation> openWithFile(const QString& chat) {
        named = nora.service.say(chat, "atlas", QStringLiteral("[The report](%1)").arg(path));
        return open(chat);
    }
    void ask(const std::shared_ptr<Conversation>& conversation) {
        conversation->get<ChatFileRequests>().sendRequest(request(),
                                                          **conversation->history.loadedMessage(named));
    }
    ChatFileRequest request() const { return {named, path}; }

    using Kind = ChatFileRequests::State::Kind;
    const service::Account& atlas = nora.service.agent("atlas", "nora");
    const QString direct = nora.service.direct("nora", "atlas");
    const QString team = nora.service.group("Team", {"nora", "hana", "atlas"});
    QString named;
};

} // namespace

TEST_F(ChatFileRequestsTest, TheAgentSendsTheFile) {
    const auto conversation = openWithFile(direct);
    auto& files = conversation->get<ChatFileRequests>();
    EXPECT_FALSE(files.state(request()));
    ask(conversation);
    ask(conversation);
    EXPECT_EQ(files.state(request())->kind, Kind::resolving);
    EVENTUALLY(files.state(request())->kind == Kind::requested);
    EVENTUALLY(nora.service.chats.history(direct).size() == 3);
    await(conversation->historySync.load({}));
    ASSERT_EQ(conversation->history.rows().size(), 3u);
    EXPECT_EQ(conversation->history.rows()[1]->content.displayText(), request().prompt());
    EXPECT_EQ(conversation->history.rows()[2]->content.attachments().front().filename, "Report.pdf");
}

TEST_F(ChatFileRequestsTest, ChecksInAGroupWhetherTheAgentHasReceivedTheRequest) {
    const auto conversation = openWithFile(team);
    auto& files = conversation->get<ChatFileRequests>();
    nora.service.server.fault("GET", "/api/v1/conversations/{id}/agents",
                              {.kind = Fault::refused, .times = 1});
    ask(conversation);
    EVENTUALLY(!files.state(request()));
    EXPECT_EQ(conversation->get<MessageActions>().error.value(), "Couldn’t request this file.");

    ask(conversation);
    EVENTUALLY(files.pendingReceipt(request()));
    nora.service.server.fault("GET", "/api/v1/messages/{message}", {.kind = Fault::refused, .times = 1});
    files.check(request());
    EVENTUALLY(files.state(request())->kind == Kind::recheck);
    ask(conversation);
    EVENTUALLY(files.state(request())->kind == Kind::requested);
}

TEST_F(ChatFileRequestsTest, OnlyRequestsFilesThatTheMessageMentions) {
    const auto conversation = openWithFile(direct);
    const auto source = **conversation->history.loadedMessage(named);
    auto& files = conversation->get<ChatFileRequests>();
    const ChatFileRequest other{named, "/etc/passwd"};
    files.sendRequest(other, source);
    EXPECT_FALSE(files.state(other));
    auto edited = source;
    edited.content.text = "Another text";
    files.sendRequest(request(), edited);
    EXPECT_FALSE(files.state(request()));

    using Participant = ChatFileRequest::Participant;
    const Participant writer{*atlas.assistant, atlas.id, Participant::Identity{atlas.id}};
    const auto draft = request().draft(source, std::vector{writer}).draft;
    EXPECT_EQ(draft.text, "@atlas " + request().prompt());
    EXPECT_EQ(draft.tokens.front().range, (TextRange{0, 6}));
    const Participant stranger{*atlas.assistant, atlas.id, Participant::Identity{"another"}};
    for (const auto& group : std::vector<std::vector<Participant>>{{}, {stranger}, {writer, writer}})
        EXPECT_THROW(request().draft(source, group), std::exception);
    for (const auto* damaged : {"", "/a\tb"})
        EXPECT_THROW((ChatFileRequest{named, damaged}.draft(source, std::nullopt)), std::exception);
    EXPECT_THROW((ChatFileRequest{named, "/a @all"}.draft(source, std::vector{writer})), std::exception);
}
