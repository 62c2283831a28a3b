#include "MessageLists.h"

#include "ChatEvents.h"
#include "ChatHistory.h"

MessageLists::MessageLists(Conversation& room)
    : ChatPart(room) {
    const auto grow = [this] { revision = revision + 1; };
    connect(&room.history, &ChatHistory::updated, this, grow);
    connect(&room.history, &ChatHistory::withdrawn, this, grow);
    connect(&room, &Conversation::historyReset, this, grow);
    connect(&room.session.get<ChatEvents>(), &ChatEvents::received, this,
            [this, grow, &history = room.history](const ChatEvent& event) {
                // Changes during the interruption haven't been reported.
                if (event.type == u"connected")
                    grow();
                // For messages that aren't loaded, this event is the only notification.
                else if (event.type == u"message.updated" && event.room == this->room.id() && event.message &&
                         !history.original(*event.message))
                    grow();
            });
}

bool MessageLists::isReadable(const ChatMessage& message) const {
    const auto cleared =
        std::max(room.history.loaded().cleared, room.chat.value().historyClearedSeq.value_or(0));
    return message.conversationId == room.id() && message.visible() && !message.recalled() &&
           message.sequenceId > cleared;
}

#include "moc_MessageLists.cpp"
