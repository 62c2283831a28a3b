#include "ConversationTest.h"
#include "ChatDecision.h"
#include "ChatDraft.h"
#include "KeyValueStore.h"
#include "Membership.h"
#include "MessageAction.h"
#include "MessageActions.h"
#include "MessageReloads.h"
#include "Outbox.h"
#include "Quotes.h"

#include <QTest>

using service::Fault;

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
        const auto id = nora.service.say(conversation, "nora", "Hello");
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

TEST_F(ConversationTest, SavesTheReadReceiptSetting) {
    auto chat = open();
    await(chat->membership.loadDetails(false));
    const auto sendsReceipts = [&] {
        return chat->membership.details.value()->member(chat->accountID())->sendReadReceipts;
    };
    EXPECT_EQ(sendsReceipts(), true);
    await(chat->membership.setReadReceipts(false));
    EXPECT_EQ(sendsReceipts(), false);
    EXPECT_FALSE(nora.service.world.chats.find(conversation)->member(nora.service.id("nora"))->receipts);

    nora.service.server.fault("PATCH", "/api/v1/conversations/{id}/settings", {.kind = Fault::refused});
    EXPECT_ANY_THROW(await(chat->membership.setReadReceipts(true)));
    EXPECT_EQ(sendsReceipts(), false);
    EXPECT_FALSE(chat->membership.savingReceipts.value());
}

TEST_F(ConversationTest, DeniesAccessWhenTheChatIsGone) {
    say(1, 1);
    auto chat = open();
    await(chat->historySync.load({}));
    nora.service.world.chats.remove(conversation);
    await(chat->historySync.load({}));
    EXPECT_TRUE(chat->accessDenied.value());
    EXPECT_TRUE(chat->history.rows().empty());
    EXPECT_EQ(chat->historySync.error.value(), "This is no longer available to your account.");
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
    const auto key = Outbox::key(chat->accountID(), conversation);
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
    EXPECT_FALSE(KeyValueStore::standard().data(ChatDraft::key(chat->accountID(), conversation)));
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
