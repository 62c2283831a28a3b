#include "ReplyThreads.h"

#include "ChatStore.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "MessageLists.h"
#include "NetworkError.h"
#include "ReplyPanelModel.h"
#include "SignedInUser.h"

#include <gmock/gmock.h>

using namespace std::chrono_literals;
using service::Fault;
using testing::ElementsAre;

namespace {

ChatMessage message(const QString& id, qint64 place, std::optional<QString> parent = "parent") {
    return {.messageId = id,
            .conversationId = "chat",
            .sequenceId = place,
            .parentId = std::move(parent),
            .author = {.role = "user"},
            .content = {.contentType = "text", .text = id}};
}

template <class Change>
ChatMessage changed(ChatMessage message, Change change) {
    change(message);
    return message;
}

} // namespace

TEST(MessageRepliesTest, OnlyContainsRepliesToTheMessage) {
    const auto parent = message("parent", 5, {});
    const MessageReplies page{
        .replies = {
            message("second", 9),
            message("first", 7),
            message("same place", 7),
            changed(message("first", 7), [](auto& one) { one.content.text = "again"; }),
            message("earlier", 4),
            parent,
            message("other", 8, "other"),
            message("none", 8, {}),
            changed(message("elsewhere", 8), [](auto& one) { one.conversationId = "b"; }),
            changed(message("gone", 8), [](auto& one) { one.deletedAt = "now"; }),
            changed(message("tool", 8), [](auto& one) { one.author.role = "tool"; }),
            changed(message("recalled", 8), [](auto& one) { one.content.contentType = "recalled"; }),
        }};
    std::vector<QString> kept;
    for (const auto& reply : page.to(parent))
        kept.push_back(*reply.content.text);
    EXPECT_THAT(kept, ElementsAre("first", "same place", "second"));
}

TEST(ReplyThreadsTest, ThePaneFollowsItsMessage) {
    SignedInUser nora;
    const auto id = nora.service.direct("nora", "hana");
    const auto question = nora.service.say(id, "hana", "Lunch?");
    const auto other = nora.service.say(id, "hana", "Where?");
    const auto answer = [&](const QString& text, const QString& parent) {
        return nora.service.chats
            .post(
                *nora.service.world.chats.find(id),
                {.author = nora.service.id("hana"), .content = service::textContent(text), .parent = parent})
            .id;
    };
    answer("At noon", question);
    auto& store = nora.session().get<ChatStore>();
    await(store.inbox.load({}));
    const auto chat = store.conversation(*store.inbox.row(id));
    await(chat->historySync.load({}));

    const QByteArray route = "/api/v1/conversations/{id}/messages/{message}/replies";
    nora.service.server.fault("GET", route, {.kind = Fault::refused, .status = 500, .times = 1});
    ReplyPanelModel pane;
    bool ended = false;
    QObject::connect(&pane, &ReplyPanelModel::ended, [&] { ended = true; });
    pane.conversation = chat.get();
    pane.messageId = question;
    pane.componentComplete();
    pane.load();
    EVENTUALLY(!pane.loading.running);
    EXPECT_TRUE(pane.loading.failed);
    pane.load();
    EVENTUALLY(!pane.loading.running);
    EXPECT_EQ(pane.parent.at(0).preview, "Lunch?");
    ASSERT_EQ(pane.replies.rowCount(), 1);
    EXPECT_EQ(pane.replies.at(0).preview, "At noon");

    auto asked = nora.service.server.requests("GET", route).size();
    answer("At home", other);
    await(chat->historySync.load({}));
    answer("Or at one", question);
    await(chat->historySync.load({}));
    EVENTUALLY(pane.replies.rowCount() == 2);
    EXPECT_EQ(nora.service.server.requests("GET", route).size(), asked + 1);

    // Frequent changes don't prevent a slow load from ending.
    const auto last = answer("Or at two", question);
    nora.service.server.fault("GET", route, {.kind = Fault::delayed, .span = 200ms});
    auto& lists = chat->get<MessageLists>();
    EVENTUALLY((lists.revision = lists.revision + 1, pane.replies.rowCount() == 3));
    EVENTUALLY(!pane.loading.running);

    // The response still contains a reply that is removed during the request.
    nora.service.server.fault("GET", route, {.kind = Fault::held});
    const auto removeDuringTheRequest = [&] {
        if (nora.service.server.requests("GET", route).size() > asked) {
            chat->history.remove(last);
            nora.service.server.removeFault("GET", route);
        }
    };
    asked = nora.service.server.requests("GET", route).size();
    const auto parent = **chat->history.loadedMessage(question);
    EXPECT_EQ(await(chat->get<ReplyThreads>().replies(parent), removeDuringTheRequest).replies.size(), 2u);

    EXPECT_FALSE(ended);
    chat->history.remove(question);
    EVENTUALLY(ended);
    EXPECT_THROW(await(chat->get<ReplyThreads>().replies(changed(message("x", 1), [](auto&) {}))),
                 NetworkError);
}
