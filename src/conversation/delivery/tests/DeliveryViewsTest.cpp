#include "ChatDraft.h"
#include "ChatStore.h"
#include "Clock.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "Membership.h"
#include "MessageReceiptLabelModel.h"
#include "OutgoingBubbleModel.h"
#include "SignedInUser.h"

namespace {

/// The status of messages in the chats of Elis.
class DeliveryViewsTest : public testing::Test {
protected:
    std::shared_ptr<Conversation> open(const QString& id) {
        await(store.inbox.load({}));
        const auto& chats = store.inbox.chats.value();
        const auto chat = store.conversation(*std::ranges::find(chats, id, &Chat::conversationId));
        await(chat->historySync.load({}));
        await(chat->membership.loadDetails(false));
        return chat;
    }

    ManualClock clock;
    SignedInUser elis{"elis"};
    Service& service = elis.service;
    ChatStore& store = elis.session().get<ChatStore>();
};

} // namespace

TEST_F(DeliveryViewsTest, ShowsWhoHasReadTheNewestMessage) {
    const auto group = open(service.group("Friends", {"elis", "maya", "hana", "omar"}));
    const auto direct = open(service.direct("elis", "maya"));
    const QString maya = service.id("maya"), hana = service.id("hana"), omar = service.id("omar");
    const struct {
        Conversation* conversation;
        std::vector<Delivery::Reader> readers;
        QString text, shortText;
    } cases[] = {
        {direct.get(), {}, "Delivered", "Delivered"},
        {group.get(), {}, "Delivered", "Delivered"},
        {direct.get(), {{maya, {}}}, "Read", "Read"},
        {group.get(), {{maya, {}}}, "Read by Maya", "Read by Maya"},
        {group.get(), {{maya, {}}, {hana, {}}}, "Read by Maya and Hana", "Read by Maya + 1 more"},
        {group.get(), {{maya, {}}, {hana, {}}, {omar, {}}}, "Read by Maya + 2 more", "Read by Maya + 2 more"},
    };
    MessageReceiptLabelModel label;
    label.messageId = "newest";
    for (const auto& [conversation, readers, text, shortText] : cases) {
        label.conversation = conversation;
        conversation->history.receipt = Delivery{"newest", readers};
        EXPECT_EQ(label.text.value(), text);
        EXPECT_EQ(label.shortText.value(), shortText);
        EXPECT_TRUE(label.time.value().isEmpty());
    }

    label.conversation = direct.get();
    direct->history.receipt = Delivery{"newest", {{maya, "2026-01-01T10:00:00Z"}}};
    EXPECT_FALSE(label.time.value().isEmpty());
    // The receipt of another message is ignored.
    direct->history.receipt = Delivery{"older", {{maya, {}}}};
    EXPECT_EQ(label.text.value(), "Delivered");
}

TEST_F(DeliveryViewsTest, OffersActionsForAFailedMessage) {
    const auto conversation = open(service.direct("elis", "maya"));
    const auto failed = [](const QString& text, bool retryable) {
        return Outgoing{.draft = {.text = text}, .error = "No", .retryable = retryable};
    };
    TranscriptRow row;
    OutgoingBubbleModel bubble;
    bubble.row = &row;
    bubble.conversation = conversation.get();
    bubble.store = &store;

    const auto first = failed("first", true), second = failed("second", true), third = failed("third", false);
    conversation->outbox.set({first, second, third});
    row.send = first;
    EXPECT_EQ(bubble.retryTitle.value(), "Retry All");
    EXPECT_TRUE(bubble.canRetry);
    row.send = second;
    EXPECT_EQ(bubble.retryTitle.value(), "Retry");
    EXPECT_TRUE(bubble.canRetry);
    row.send = third;
    EXPECT_EQ(bubble.retryTitle.value(), "");
    EXPECT_TRUE(bubble.offersEdit);
    EXPECT_TRUE(bubble.canEdit);

    bubble.edit();
    EXPECT_EQ(conversation->draft.saved().text, "third");
    row.send = first;
    bubble.remove();
    ASSERT_EQ(conversation->outbox.sends().size(), 1u);
    row.send = second;
    EXPECT_EQ(bubble.retryTitle.value(), "Retry");
    EXPECT_TRUE(bubble.canRetry);
    bubble.retry();
    EVENTUALLY(conversation->outbox.sends().empty());
    EXPECT_EQ(conversation->history.rows().back()->content.displayText(), "second");
}

TEST_F(DeliveryViewsTest, RetryingAnyWaitingMessageRestartsTheQueue) {
    const auto conversation = open(service.direct("elis", "maya"));
    const Outgoing photo{.draft = {.text = "first"}, .error = "Interrupted", .retryable = true};
    const Outgoing refused{.draft = {.text = "refused"}, .error = "No"};
    const Outgoing written{.draft = {.text = "second"}};
    TranscriptRow row;
    OutgoingBubbleModel bubble;
    bubble.row = &row;
    bubble.conversation = conversation.get();
    bubble.store = &store;
    row.send = written;
    conversation->outbox.set({refused, written});
    EXPECT_FALSE(bubble.blockedByEarlier);

    conversation->outbox.set({photo, refused, written});
    EXPECT_TRUE(bubble.blockedByEarlier);
    EXPECT_TRUE(bubble.canRetry);
    bubble.retry();
    EVENTUALLY(conversation->outbox.sends().size() == 1);
    const auto& rows = conversation->history.rows();
    ASSERT_GE(rows.size(), 2u);
    EXPECT_EQ(rows[rows.size() - 2]->content.displayText(), "first");
    EXPECT_EQ(rows.back()->content.displayText(), "second");
}

TEST_F(DeliveryViewsTest, DescribesPendingMessagesForScreenReaders) {
    const auto conversation = open(service.direct("elis", "maya"));
    TranscriptRow row;
    OutgoingBubbleModel bubble;
    bubble.row = &row;
    bubble.conversation = conversation.get();
    bubble.store = &store;
    row.send = Outgoing{.stickerId = QUuid::createUuid()};
    EXPECT_EQ(bubble.summary.value(), "Elis: Sticker. Waiting to send");
    row.send = Outgoing{.draft = {.text = "Hello"}, .accepted = true};
    EXPECT_EQ(bubble.summary.value(), "Elis: Hello. Delivered");
}
