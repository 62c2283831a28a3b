#pragma once

#include "Conversation.h"
#include "HistoryPage.h"

/// Signals about the messages of all chats, open or not, for parts of the session that store data about
/// messages.
class ChatHistoryNotifier : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;
    void end() override;

Q_SIGNALS:
    void sessionOver();
    void historyReset(const QString& conversation, Conversation::Reset reason);
    /// The message was deleted or recalled.
    void messageRemoved(const QString& conversation, const QString& message);
    /// The service has returned a page of the chat's history.
    void pageReceived(const QString& conversation, const HistoryPage& page, bool older);
    /// The messages that an open chat has loaded now.
    void messagesLoaded(const QString& conversation, const std::vector<SharedMessage>& messages);
    /// The user has discarded a message that couldn't be sent.
    void sendDiscarded(const QString& send);
};
