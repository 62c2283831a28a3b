#include "MessagePins.h"

#include "APIRequest.h"
#include "ChatEvent.h"
#include "ChatEvents.h"
#include "ChatHistory.h"
#include "ChatStore.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "Membership.h"
#include "MessageActions.h"
#include "NetworkError.h"
#include "PinnedMessagesModel.h"
#include "SignedInUser.h"
#include "TestChats.h"
#include "ViewTest.h"

using service::Fault;

namespace {

const QByteArray pinRoute = "/api/v1/conversations/{id}/messages/{message}/pin";

class MessagePinsTest : public testing::Test {
protected:
    std::shared_ptr<Conversation> open(const QString& id) { return loadedChat(nora.session(), id); }
    static ChatMessage message(const Conversation& chat, const QString& id) {
        return **chat.history.loadedMessage(id);
    }

    SignedInUser nora;
    const QString own = nora.service.group("Own", {"nora", "hana"});
    const QString theirs = nora.service.group("Theirs", {"hana", "nora"});
    const QString plan = nora.service.say(own, "hana", "The plan");
    const QString list = nora.service.say(own, "nora", "The list");
};

} // namespace

TEST_F(MessagePinsTest, AdminsCanPinMessagesInTheirGroups) {
    const auto said = nora.service.say(theirs, "hana", "Hello");
    const auto guest = open(theirs);
    EXPECT_FALSE(guest->get<MessagePins>().canPin(message(*guest, said)));
    const auto direct = nora.service.direct("nora", "hana");
    const auto hello = nora.service.say(direct, "hana", "Hello");
    const auto pair = open(direct);
    EXPECT_FALSE(pair->get<MessagePins>().canPin(message(*pair, hello)));
    EXPECT_THROW(await(pair->get<MessagePins>().pinnedMessages()), NetworkError);

    const auto chat = open(own);
    auto& pins = chat->get<MessagePins>();
    ASSERT_TRUE(pins.canPin(message(*chat, plan)));
    // The second change is ignored, because only one can be made at a time.
    pins.change(true, message(*chat, plan));
    pins.change(true, message(*chat, list));
    EVENTUALLY(message(*chat, plan).pinned == true && pins.changing.value().isEmpty());
    const auto pinned = await(pins.pinnedMessages());
    ASSERT_EQ(pinned.size(), 1u);
    EXPECT_EQ(pinned.front().messageId, plan);
    EXPECT_EQ(nora.service.server.requests("POST", pinRoute).size(), 1u);
}

TEST_F(MessagePinsTest, TheListIsUpdatedWhenMessagesArePinned) {
    const auto chat = open(own);
    auto& pins = chat->get<MessagePins>();
    PinnedMessagesModel model;
    model.conversation = chat.get();
    model.componentComplete();
    EVENTUALLY(!model.loading);
    EXPECT_EQ(model.rows.rowCount(), 0);
    await(pins.setPinned(true, message(*chat, plan)));
    EVENTUALLY(model.rows.rowCount() == 1);
    EXPECT_EQ(model.rows.at(0).preview, "The plan");
    EXPECT_TRUE(model.rows.at(0).canUnpin);

    nora.service.server.fault("DELETE", pinRoute, {.kind = Fault::refused, .status = 500});
    model.unpin(plan);
    EVENTUALLY(!chat->get<MessageActions>().error.value().isEmpty());
    EVENTUALLY(!model.busy);
    EXPECT_EQ(model.rows.rowCount(), 1);
    nora.service.server.removeFault("DELETE", pinRoute);
    model.unpin(plan);
    EVENTUALLY(model.rows.rowCount() == 0);
}

TEST_F(MessagePinsTest, TheListIsUpdatedForMessagesThatAreNotLoaded) {
    for (int count = 0; count < 100; ++count)
        nora.service.say(own, "hana", "Later");
    const auto chat = open(own);
    ASSERT_FALSE(chat->history.loadedMessage(plan));
    PinnedMessagesModel model;
    model.conversation = chat.get();
    model.componentComplete();
    EVENTUALLY(!model.loading);
    // Pin the message on another device.
    const auto session = nora.session();
    await(session.perform(
        APIRequest("/conversations/" + own + "/messages/" + plan + "/pin", HTTPMethod::post)));
    const QJsonObject event{{"conversation_id", own}, {"message_id", plan}};
    Q_EMIT session.get<ChatEvents>().received(ChatEvent("message.updated", event));
    EVENTUALLY(model.rows.rowCount() == 1);
}

class PinnedMessagesTest : public ViewTest {};

TEST_F(PinnedMessagesTest, ARowOpensItsMessageAndCanBeUnpinned) {
    SignedInUser nora;
    const auto club = nora.service.group("Club", {"nora", "hana"});
    QStringList pinned;
    for (const auto* const text : {"The plan", "The list"})
        pinned += nora.service.say(club, "hana", text);
    const auto chat = loadedChat(nora.session(), club);
    for (const auto& message : pinned)
        await(chat->get<MessagePins>().setPinned(true, **chat->history.loadedMessage(message)));
    auto* const page = show(R"(Item {
        id: page
        required property Conversation chat
        property string reached
        width: 308
        height: 500
        PinnedMessages {
            conversation: page.chat
            onJumped: message => page.reached = message
        }
    })",
                            {{"chat", QVariant::fromValue(chat.get())}});
    EVENTUALLY(named("Hana: The plan") && named("Hana: The list"));
    picture();
    click(named("Hana: The list"), Qt::RightButton);
    EVENTUALLY(named("Unpin"));
    picture();
    click(named("Unpin"));
    EVENTUALLY(!named("Hana: The list"));
    click(named("Hana: The plan"));
    EXPECT_EQ(page->property("reached"), pinned.front());
    show("Item {}");
}
