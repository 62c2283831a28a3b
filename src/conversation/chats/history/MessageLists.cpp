#include "MessageLists.h"

#include "ChatEvents.h"
#include "ChatHistory.h"

MessageLists::MessageLists(Conversation& conversation)
    : ChatPart(conversation) {
    const auto grow = [this] { revision = revision + 1; };
    connect(&conversation.history, &ChatHistory::updated, this, grow);
    connect(&conversation.history, &ChatHistory::withdrawn, this, grow);
    connect(&conversation, &Conversation::historyReset, this, grow);
    connect(&conversation.session.get<ChatEvents>(), &ChatEvents::received, this,
            [this, grow, &history = conversation.history](const ChatEvent& event) {
                // Changes during the interruption haven't been reported.
                if (event.type == u"connected")
                    grow();
                // For messages that aren't loaded, this event is the only notification.
                else if (event.type == u"message.updated" && event.conversation == this->conversation.id() &&
                         event.message && !history.original(*event.message))
                    grow();
            });
}

bool MessageLists::isReadable(const ChatMessage& message) const {
    const auto cleared = std::max(conversation.history.loaded().cleared,
                                  conversation.chat.value().historyClearedSeq.value_or(0));
    return message.conversationId == conversation.id() && message.visible() && !message.recalled() &&
           message.sequenceId > cleared;
}

#include "moc_MessageLists.cpp"
