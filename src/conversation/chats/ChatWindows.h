#pragma once

#include "Session.h"
#include "UserInput.h"

struct Chat;

/// Opens chats in windows of their own. The program shows one for each chat in `ChatStore::windows`.
class ChatWindows : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    /// Where a chat is shown that the person has asked for.
    struct Place {
        /// In a window of its own instead of the main window.
        bool isOwn = false;
        UserAction userAction;
    };

    /// If the chat has a window already, that one comes to the front.
    void open(const Chat& chat);
    /// Where a chat opens if the person asks for it now: in a new window if they are using a chat's own
    /// window. Call this before waiting for anything.
    Place place() const;
    /// Does nothing if the person has typed or clicked since `place` was created.
    void show(const Chat& chat, const Place& place);

Q_SIGNALS:
    void opened(const QString& conversation);
};
