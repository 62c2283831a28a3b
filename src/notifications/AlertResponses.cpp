#include "AlertResponses.h"

#include "ChatAlertAction.h"
#include "ChatDeliveryQueue.h"
#include "ChatReadState.h"
#include "ChatStore.h"
#include "Inbox.h"
#include "Outbox.h"

void AlertResponses::respond(const ChatAlertAction& action) {
    if (!session.token() || action.account != session.account.id)
        return;
    if (action.reply) {
        const auto row = session.get<Inbox>().row(action.conversation).value_or(action.snapshot);
        const auto conversation = session.get<ChatStore>().conversation(row);
        const Outgoing reply{.draft = {.text = *action.reply}};
        conversation->outbox.add({reply});
        session.get<ChatDeliveryQueue>().deliver(conversation);
        scope.start(showFailedReply(conversation, reply.id()));
    }
    session.get<ChatReadState>().readFromAlert(action.message, action.snapshot);
}

Task<> AlertResponses::showFailedReply(std::shared_ptr<Conversation> conversation, QString reply) {
    co_await session.get<ChatDeliveryQueue>().finishDelivery(conversation->id());
    const auto* const left = conversation->outbox.find(reply);
    if (session.token() && left && !left->accepted)
        Q_EMIT replyFailed(conversation->id());
}

#include "moc_AlertResponses.cpp"
