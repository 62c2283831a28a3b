#pragma once

#include "Conversation.h"
#include "HistoryPage.h"

/// What happens to the messages of any chat of the account, open or not: for the parts of the session that
/// keep something of them.
class ChatNews : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;
    void end() override;

Q_SIGNALS:
    void sessionOver();
    void historyReset(const QString& room, Conversation::Reset reason);
    /// The message was deleted or recalled.
    void messageGone(const QString& room, const QString& message);
    /// The service has sent a page of the chat's history.
    void pageCame(const QString& room, const HistoryPage& page, bool older);
    /// These are the messages that an open chat holds now.
    void messagesHeld(const QString& room, const std::vector<SharedMessage>& messages);
    /// The user has given up a failed send.
    void sendDiscarded(const QString& send);
};
