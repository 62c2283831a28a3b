#pragma once

#include "ChatEvents.h"

/// The chats of one signed-in session, and the realtime channel that keeps them fresh.
class ChatStore : public QObject {
    Q_OBJECT
public:
    explicit ChatStore(MacSession session);
    ~ChatStore() override;

    /// A window shows the store: the channel opens, or an open one is announced again.
    void attachWindow();
    /// Ends the store's work for its session.
    void stopListening();

    const MacSession session;
    ChatEvents events;

Q_SIGNALS:
    void received(const ChatEvent& event);

private:
    RunningTask listener;
    TaskScope scope;
};
