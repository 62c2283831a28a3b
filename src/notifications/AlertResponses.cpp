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
        const auto row = session.get<Inbox>().row(action.room).value_or(action.snapshot);
        const auto room = session.get<ChatStore>().conversation(row);
        const Outgoing reply{.draft = {.text = *action.reply}};
        room->outbox.add({reply});
        session.get<ChatDeliveryQueue>().deliver(room);
        scope.start(showFailedReply(room, reply.id()));
    }
    session.get<ChatReadState>().readFromAlert(action.message, action.snapshot);
}

Task<> AlertResponses::showFailedReply(std::shared_ptr<Conversation> room, QString reply) {
    co_await session.get<ChatDeliveryQueue>().finishDelivery(room->id());
    const auto* const left = room->outbox.find(reply);
    if (session.token() && left && !left->accepted)
        Q_EMIT replyFailed(room->id());
}

#include "moc_AlertResponses.cpp"
