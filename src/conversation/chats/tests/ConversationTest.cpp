#include "ChatDecision.h"
#include "ChatDraft.h"
#include "ChatJumps.h"
#include "HistorySync.h"
#include "KeyValueStore.h"
#include "Membership.h"
#include "MessageAction.h"
#include "MessageActions.h"
#include "MessageReloads.h"
#include "Outbox.h"
#include "Quotes.h"
#include "SignedInUser.h"
#include "Typing.h"

#include <QTest>
#include <gmock/gmock.h>

using service::Fault;
using testing::ElementsAre;

namespace {

/// A chat between Nora, who is signed in, and Hana.
class ConversationTest : public testing::Test {
protected:
    Chat row() {
        const auto& chat = *nora.service.world.chats.find(room);
        return fromJson<Chat>(nora.service.chats.row(chat, nora.service.id("nora")), Keys::snakeCase);
    }
    std::shared_ptr<Conversation> open() {
        return makeSharedDeletedLater<Conversation>(row(), nora.session());
    }
    void say(int from, int to) {
        for (int number = from; number <= to; ++number)
            ids.push_back(nora.service.say(room, "hana", QString::number(number)));
    }
    /// Nora has left the chat and joined it again.
    void comeBack() {
        nora.service.chats.changeMember(
            *nora.service.world.chats.find(room), nora.service.id("nora"),
            [](service::Member& member) { member.membership = "the second stay"; });
    }
    const service::Message& message(const QString& id) { return *nora.service.world.messages.find(id); }
    static QStringList texts(const Conversation& chat) {
        QStringList texts;
        for (const auto& message : chat.history.rows())
            texts += message->content.displayText();
        return texts;
    }

    SignedInUser nora;
    const QString room = nora.service.direct("nora", "hana");
    std::vector<QString> ids;
};

} // namespace

TEST_F(ConversationTest, LoadsOlderPagesAndClosesGaps) {
    say(1, 250);
    auto chat = open();
    await(chat->historySync.load({}));
    EXPECT_EQ(chat->history.rows().size(), 100u);
    await(chat->historySync.load({.older = true}));
    await(chat->historySync.load({.older = true}));
    EXPECT_EQ(texts(*chat).front(), "1");
    EXPECT_FALSE(chat->history.loaded().cursor);

    say(251, 480);
    await(chat->historySync.load({}));
    EXPECT_EQ(chat->history.rows().size(), 480u);
    EXPECT_EQ(texts(*chat).last(), "480");
}

TEST_F(ConversationTest, LoadsHistoriesWithHugeMessages) {
    say(1, 15);
    for (const int large : {2, 4, 12})
        nora.service.chats.change(message(ids[large]), [](service::Message& message) {
            message.metadata["anything"] = QString(23'000'000, 'a');
        });
    auto chat = open();
    await(chat->historySync.load({}));
    EXPECT_EQ(texts(*chat).last(), "15");
    await(chat->historySync.load({.older = true}));
    EXPECT_EQ(texts(*chat).front(), "1");
}

TEST_F(ConversationTest, ShowsStoredMessagesWithoutTheService) {
    say(1, 3);
    auto chat = open();
    await(chat->historySync.load({}));
    nora.service.server.fault("GET", "/api/v1/conversations/{id}/messages",
                              {.kind = Fault::refused, .status = 503});
    await(chat->historySync.load({}));
    EXPECT_TRUE(chat->historySync.offline());
    EXPECT_EQ(chat->historySync.error.value(), "Offline. Unsent changes stay in this chat.");
    EXPECT_EQ(texts(*chat), (QStringList{"1", "2", "3"}));
    nora.service.server.removeFault("GET", "/api/v1/conversations/{id}/messages");
    await(chat->historySync.load({}));
    EXPECT_FALSE(chat->historySync.offline());
}

TEST_F(ConversationTest, LoadsNewMessagesAfterAnOlderPageHasFailed) {
    say(1, 150);
    auto chat = open();
    await(chat->historySync.load({}));
    nora.service.server.fault("GET", "/api/v1/conversations/{id}/messages",
                              {.kind = Fault::refused, .status = 503, .times = 1});
    say(151, 151);
    TaskScope view;
    const auto older = view.start(chat->historySync.load({.older = true}));
    const auto newer = view.start(chat->historySync.load({}));
    EVENTUALLY(!older && !newer);
    EXPECT_EQ(texts(*chat).last(), "151");
    EXPECT_FALSE(chat->historySync.offline());
}

TEST_F(ConversationTest, UpdatesSingleMessages) {
    say(1, 4);
    auto chat = open();
    await(chat->historySync.load({}));
    chat->draft.chooseQuote(&**chat->history.loadedMessage(ids[3]));

    nora.service.chats.change(
        message(ids[0]), [](service::Message& message) { message.content = service::textContent("one"); });
    await(chat->get<MessageReloads>().reload(ids[0]));
    EXPECT_TRUE(await(chat->get<MessageActions>().perform(MessageAction::react("👍"),
                                                          **chat->history.loadedMessage(ids[1]))));
    EXPECT_TRUE((*chat->history.loadedMessage(ids[1]))->hasReaction("👍", chat->accountID()));
    EXPECT_TRUE(await(
        chat->get<MessageActions>().perform(MessageAction::remove(), **chat->history.loadedMessage(ids[2]))));
    chat->history.remove(ids[3]);
    EXPECT_EQ(texts(*chat), (QStringList{"one", "2"}));
    EXPECT_FALSE(chat->draft.quote());
}

TEST_F(ConversationTest, ShowsAMessageThatKeepsChanging) {
    say(1, 1);
    auto chat = open();
    await(chat->historySync.load({}));
    nora.service.server.fault("GET", "/api/v1/messages/{message}", {.kind = Fault::delayed, .span = 50ms});
    nora.service.chats.change(
        message(ids[0]), [](service::Message& message) { message.content = service::textContent("one"); });
    int events = 0;
    for (; texts(*chat) != QStringList("one") && events < 200; ++events) {
        chat->get<MessageReloads>().messageEdited(ids[0]);
        QTest::qWait(5);
    }
    EXPECT_LT(events, 200);
}

TEST_F(ConversationTest, ChecksAnActionWhoseResponseWasLost) {
    const auto chat = open();
    auto& actions = chat->get<MessageActions>();
    const QByteArray route = "/api/v1/conversations/{id}/messages/{message}";
    const struct {
        MessageAction action;
        const char* method;
        QByteArray route;
    } cases[]{{MessageAction::react("👍"), "POST", route + "/reactions"},
              {MessageAction::remove(), "DELETE", route},
              {MessageAction::recall(), "POST", route + "/recall"}};
    for (const auto& [action, method, route] : cases) {
        const auto id = nora.service.say(room, "nora", "Hello");
        await(chat->historySync.load({}));
        const auto said = **chat->history.loadedMessage(id);
        nora.service.server.fault(method, route, {.kind = Fault::refused, .status = 502, .times = 1});
        EXPECT_FALSE(await(actions.perform(action, said))) << route.constData();
        EXPECT_NE(actions.error.value(), "");
        actions.error = QString();
        nora.service.server.fault(method, route, {.kind = Fault::handledThenCut, .times = 1});
        EXPECT_TRUE(await(actions.perform(action, said))) << route.constData();
        EXPECT_EQ(actions.error.value(), "");
        const auto left = chat->history.loadedMessage(id);
        EXPECT_EQ(left.has_value(), action != MessageAction::remove());
        EXPECT_TRUE(!left || (*left)->recalled() || (*left)->hasReaction("👍", chat->accountID()));
    }
}

TEST_F(ConversationTest, DetectsChangesDuringAnOutage) {
    ManualClock clock;
    say(1, 150);
    auto chat = open();
    await(chat->historySync.load({}));
    await(chat->historySync.load({.older = true}));
    nora.service.chats.change(
        message(ids[4]), [](service::Message& message) { message.content = service::textContent("five"); });
    await(chat->historySync.load({.recheck = true}));
    clock.advance(350ms);
    EVENTUALLY(texts(*chat)[4] == "five");
}

TEST_F(ConversationTest, DoesNotRestoreAMessageRemovedDuringALoad) {
    say(1, 3);
    auto chat = open();
    await(chat->historySync.load({}));
    auto& server = nora.service.server;
    server.fault("GET", "/api/v1/conversations/{id}/messages", {.kind = Fault::held});
    TaskScope view;
    const auto loading = view.start(chat->historySync.load({}));
    EVENTUALLY(server.requests("GET", "/api/v1/conversations/{id}/messages").size() == 2);
    chat->history.remove(ids[1]);
    server.removeFault("GET", "/api/v1/conversations/{id}/messages");
    EVENTUALLY(!loading);
    EXPECT_EQ(texts(*chat), (QStringList{"1", "3"}));
}

TEST_F(ConversationTest, StartsAgainAtTheNewestPageAfterRejoining) {
    say(1, 250);
    auto chat = open();
    await(chat->historySync.load({}));
    comeBack();
    await(chat->historySync.load({.older = true}));
    EXPECT_EQ(chat->history.loaded().membership, "the second stay");
    EXPECT_EQ(texts(*chat).size(), 100);
    EXPECT_EQ(texts(*chat).last(), "250");
}

TEST_F(ConversationTest, IgnoresARefusalFromBeforeRejoining) {
    say(1, 3);
    auto chat = open();
    await(chat->historySync.load({}));
    nora.service.server.fault("GET", "/api/v1/conversations/{id}/messages",
                              {.kind = Fault::refused, .status = 404, .times = 1});
    nora.service.server.fault("GET", "/api/v1/conversations/{id}", {.kind = Fault::refused, .status = 404});
    TaskScope view;
    const auto loading = view.start(chat->historySync.load({}));
    const auto asking = view.start([&]() -> Task<> { co_await chat->membership.loadDetails(false); });
    runReadyTasks();
    comeBack();
    chat->historySync.updateFromInbox(row());
    EVENTUALLY(!loading && !asking);
    EXPECT_FALSE(chat->accessDenied);
    EXPECT_EQ(texts(*chat), (QStringList{"1", "2", "3"}));
}

TEST_F(ConversationTest, ContinuesALoadWhoseViewWasClosed) {
    say(1, 1);
    auto chat = open();
    nora.service.server.fault("GET", "/api/v1/conversations/{id}/messages", {.kind = Fault::held});
    {
        TaskScope view;
        view.start(chat->historySync.load({}));
        EVENTUALLY(nora.service.server.requests("GET", "/api/v1/conversations/{id}/messages").size() == 1);
    }
    nora.service.server.removeFault("GET", "/api/v1/conversations/{id}/messages");
    EVENTUALLY(texts(*chat).size() == 1);
}

TEST_F(ConversationTest, KeepsACardAnsweredUntilItIsAskedAgain) {
    Conversation chat(Chat{.conversationId = "c"}, nora.session());
    ChatMessage card{.messageId = "m", .conversationId = "c", .sequenceId = 1};
    card.content.decision = ChatDecision{.version = 1, .question = "Shall I?", .status = "answered"};
    chat.historySync.merge({.messages = {card}}, false, Clock::date());

    card.content.decision = ChatDecision{.version = 1, .question = "Shall I?", .status = "pending"};
    card.pinned = true;
    chat.history.replace(card);
    const auto shown = [&] { return *chat.history.rows().front(); };
    EXPECT_TRUE(shown().content.decision->result());
    EXPECT_EQ(shown().pinned, true);

    card.content.decision = ChatDecision{.version = 2, .question = "And now?", .status = "pending"};
    chat.history.replace(card);
    EXPECT_EQ(shown().content.decision->question, "And now?");
}

TEST_F(ConversationTest, KeepsAQuotedMessageThatLeavesTheLoadedHistory) {
    Conversation chat(Chat{.conversationId = "c"}, nora.session());
    const auto show = [&](qint64 sequence) {
        const ChatMessage message{
            .messageId = QString::number(sequence), .conversationId = "c", .sequenceId = sequence};
        chat.historySync.merge({.messages = {message}, .hasMore = true, .cursor = QString::number(sequence)},
                               false, Clock::date());
    };
    show(10);
    chat.draft.chooseQuote(&*chat.history.loaded().messages.front());
    show(300);
    show(600);
    EXPECT_FALSE(chat.history.loadedMessage("10"));
    EXPECT_TRUE(chat.draft.quote());
}

TEST_F(ConversationTest, RemovesTheQuoteOfADeletedMessage) {
    Conversation chat(Chat{.conversationId = "c"}, nora.session());
    const auto show = [&](std::initializer_list<qint64> sequences) {
        HistoryPage page;
        for (const auto sequence : sequences)
            page.messages.push_back(ChatMessage{
                .messageId = QString::number(sequence), .conversationId = "c", .sequenceId = sequence});
        chat.historySync.merge(page, false, Clock::date());
    };
    for (const qint64 deleted : {1, 2}) {
        show({1, 2, 3});
        chat.draft.chooseQuote(&**chat.history.loadedMessage(QString::number(deleted)));
        EXPECT_TRUE(chat.draft.quote());
        show({deleted == 1 ? 2 : 1, 3});
        EXPECT_FALSE(chat.draft.quote()) << deleted;
    }
}

TEST_F(ConversationTest, SavesTheReadReceiptSetting) {
    auto chat = open();
    await(chat->membership.loadDetails(false));
    const auto sendsReceipts = [&] {
        return chat->membership.details.value()->member(chat->accountID())->sendReadReceipts;
    };
    EXPECT_EQ(sendsReceipts(), true);
    await(chat->membership.setReadReceipts(false));
    EXPECT_EQ(sendsReceipts(), false);
    EXPECT_FALSE(nora.service.world.chats.find(room)->member(nora.service.id("nora"))->receipts);

    nora.service.server.fault("PATCH", "/api/v1/conversations/{id}/settings", {.kind = Fault::refused});
    EXPECT_ANY_THROW(await(chat->membership.setReadReceipts(true)));
    EXPECT_EQ(sendsReceipts(), false);
    EXPECT_FALSE(chat->membership.savingReceipts.value());
}

TEST_F(ConversationTest, ClearsItsHistory) {
    say(1, 3);
    auto chat = open();
    await(chat->historySync.load({}));
    await(chat->historySync.clearHistory(await(chat->historySync.prepareClear())));
    EXPECT_TRUE(chat->history.rows().empty());
    say(4, 4);
    await(chat->historySync.load({}));
    EXPECT_EQ(texts(*chat), QStringList{"4"});
}

TEST_F(ConversationTest, LearningOfAnEarlierClearKeepsPendingJumps) {
    say(1, 4);
    const auto clear = [&](qint64 through) {
        nora.service.chats.clear(*nora.service.world.chats.find(room), nora.service.id("nora"), through);
    };
    clear(1);
    auto chat = open();
    auto& jump = chat->get<ChatJumps>().pendingMainJump;
    jump = ids[3];
    await(chat->historySync.load({}));
    EXPECT_EQ(jump, ids[3]);
    clear(2);
    await(chat->historySync.load({}));
    EXPECT_EQ(jump, ids[3]);
    EXPECT_EQ(texts(*chat), (QStringList{"3", "4"}));
}

TEST_F(ConversationTest, DeniesAccessWhenTheChatIsGone) {
    say(1, 1);
    auto chat = open();
    await(chat->historySync.load({}));
    nora.service.world.chats.remove(room);
    await(chat->historySync.load({}));
    EXPECT_TRUE(chat->accessDenied.value());
    EXPECT_TRUE(chat->history.rows().empty());
    EXPECT_EQ(chat->historySync.error.value(), "This is no longer available to your account.");
}

TEST_F(ConversationTest, IgnoresATypingSignalThatArrivesAfterTheReply) {
    const auto agent = nora.service.agent("Atlas", "nora").id;
    Conversation chat(Chat{.conversationId = "c", .type = "direct"}, nora.session());
    const auto now = Clock::date();
    const auto reply = [&](qint64 sequence) {
        return HistoryPage{
            .messages = {ChatMessage{.messageId = QString::number(sequence),
                                     .conversationId = "c",
                                     .sequenceId = sequence,
                                     .author = {.user = {.id = agent, .userType = 1}, .role = "assistant"},
                                     .content = {.contentType = "text", .text = "Done."}}}};
    };
    chat.typing.set(agent, true, now);
    EXPECT_EQ(chat.typing.people.value().size(), 1u);
    chat.historySync.merge(reply(1), false, now);
    EXPECT_TRUE(chat.typing.people.value().empty());
    chat.typing.set(agent, true, now.addMSecs(1900));
    EXPECT_TRUE(chat.typing.people.value().empty());
    chat.typing.set(agent, true, now.addMSecs(2000));
    chat.typing.expire(now.addMSecs(11'999));
    EXPECT_EQ(chat.typing.people.value().size(), 1u);
    chat.typing.expire(now.addMSecs(12'000));
    EXPECT_TRUE(chat.typing.people.value().empty());
}

TEST_F(ConversationTest, ShowsWhoIsTypingWhenAChatOpens) {
    const auto agent = nora.service.agent("Atlas", "nora").id;
    Conversation chat(Chat{.conversationId = "c", .type = "direct"}, nora.session());
    const auto message = [](qint64 sequence, const QString& author, const QString& role) {
        return ChatMessage{.messageId = QString::number(sequence),
                           .conversationId = "c",
                           .sequenceId = sequence,
                           .author = {.user = {.id = author}, .role = role},
                           .content = {.contentType = "text", .text = "Hello"}};
    };
    const auto now = Clock::date();
    chat.typing.set(agent, true, now);
    chat.historySync.merge(
        {.messages = {message(1, agent, "assistant"), message(2, chat.accountID(), "user")}}, false, now);
    chat.typing.set(agent, true, now.addMSecs(100));
    EXPECT_FALSE(chat.typing.people.value().empty());
}

TEST_F(ConversationTest, RestoresDraftAndQueue) {
    auto chat = open();
    auto editor = chat->draft.editor();
    editor.updateText("half a thought");
    chat->draft.setEditor(editor);
    chat->outbox.set({{.draft = {.text = "waiting"}},
                      {.draft = {.text = "refused"}, .error = "No."},
                      {.draft = {.text = "arrived"}, .accepted = true}});

    // An entry that a newer version has stored.
    const auto key = Outbox::key(chat->accountID(), room);
    auto stored = *KeyValueStore::standard().value<QJsonArray>(key);
    stored.prepend(QJsonObject{{"kind", "hologram"}});
    KeyValueStore::standard().setValue(key, stored);

    chat = open();
    EXPECT_EQ(chat->draft.editor().text, "half a thought");
    ASSERT_EQ(chat->outbox.sends().size(), 2u);
    EXPECT_EQ(chat->outbox.sends()[0].error, "Send interrupted. Check delivery before retrying.");
    EXPECT_EQ(chat->outbox.sends()[1].error, "No.");
    EXPECT_TRUE(chat->outbox.needsCheck.value());

    chat->outbox.set({});
    EXPECT_EQ(KeyValueStore::standard().value<QJsonArray>(key)->first()["kind"], "hologram");
    chat->draft.setEditor({});
    EXPECT_FALSE(KeyValueStore::standard().data(ChatDraft::key(chat->accountID(), room)));
}

TEST_F(ConversationTest, AnUnchangedPageNotifiesNobody) {
    say(1, 50);
    auto chat = open();
    await(chat->historySync.load({}));
    int reads = 0;
    const QProperty<size_t> count([&] {
        ++reads;
        return chat->history.rows().size();
    });
    await(chat->historySync.load({}));
    EXPECT_EQ(reads, 1);
    say(51, 51);
    await(chat->historySync.load({}));
    EXPECT_EQ(reads, 2);
}

TEST_F(ConversationTest, StaysAliveUntilItsTasksHaveEnded) {
    say(1, 150);
    auto chat = open();
    await(chat->historySync.load({}));
    auto& server = nora.service.server;
    server.fault("GET", "/api/v1/conversations/{id}/messages", {.kind = Fault::held});
    server.fault("GET", "/api/v1/messages/{message}", {.kind = Fault::held});
    TaskScope view;
    const auto page = view.start(chat->historySync.load({.older = true}));
    const auto quote = view.start(chat->quotes.fetch(ids[0]));
    EVENTUALLY(!server.requests("GET", "/api/v1/messages/{message}").empty());
    chat->history.remove(ids[140]);
    const std::weak_ptr held = std::exchange(chat, nullptr);
    server.removeFault("GET", "/api/v1/messages/{message}");
    EVENTUALLY(!quote);
    EXPECT_FALSE(held.expired());
    server.removeFault("GET", "/api/v1/conversations/{id}/messages");
    EVENTUALLY(!page && held.expired());
}

TEST_F(ConversationTest, LoadsAQuotedMessageOnce) {
    say(1, 150);
    auto chat = open();
    await(chat->historySync.load({}));
    auto& server = nora.service.server;
    const QByteArray route = "/api/v1/messages/{message}";
    server.fault("GET", route, {.kind = Fault::held});
    TaskScope rows;
    const auto ask = [&] { return rows.start(chat->quotes.fetch(ids[0])); };
    auto first = ask();
    const auto second = ask();
    EVENTUALLY(!server.requests("GET", route).empty());
    first.reset();
    // The pending response is older than this change of the message.
    Q_EMIT chat->history.overtaken(ids[0], nullptr);
    const auto third = ask();
    server.removeFault("GET", route);
    EVENTUALLY(!second && !third);
    EXPECT_TRUE(chat->history.original(ids[0]));
    EXPECT_EQ(server.requests("GET", route).size(), 2u);
}

TEST_F(ConversationTest, LoadsQuotedMessagesAfterAnOutage) {
    say(1, 150);
    auto chat = open();
    await(chat->historySync.load({}));
    nora.service.server.fault("GET", "/api/v1/messages/{message}",
                              {.kind = Fault::refused, .status = 503, .times = 1});
    await(chat->quotes.fetch(ids[0]));
    EXPECT_FALSE(chat->history.original(ids[0]));
    await(chat->historySync.load({}));
    EVENTUALLY(chat->history.original(ids[0]));
}

TEST_F(ConversationTest, StopsIfTheHistoryKeepsChanging) {
    say(1, 250);
    auto chat = open();
    await(chat->historySync.load({}));
    const ChatMessage newest{.messageId = "new", .conversationId = room, .sequenceId = 900};
    const auto stay = *chat->history.loaded().membership;
    int asked = 0;
    nora.service.server.route(
        "GET", "/api/v1/conversations/{id}/messages", [&](const service::Request&, service::Reply reply) {
            reply.json(QJsonObject{{"messages", QJsonArray{toJson(newest, Keys::snakeCase)}},
                                   {"has_more", true},
                                   {"cursor", "900"},
                                   {"history_membership_id", ++asked % 2 ? stay : "another"}});
        });
    await(chat->historySync.load({}));
    EXPECT_LT(asked, 6);
    EXPECT_EQ(chat->historySync.error.value(), "Unexpected response. Try again.");
}
