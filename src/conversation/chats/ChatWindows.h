#pragma once

#include "MacSession.h"

struct Chat;

/// Opens chats in windows of their own. The program shows one for each of `ChatStore::windows`.
class ChatWindows : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    /// The window of a chat that has one already comes to the front.
    void open(const Chat& chat);
    /// Where the person is: from the window of a chat another one opens, else the main window shows the chat.
    void show(const Chat& chat);

Q_SIGNALS:
    void opened(const QString& room);
};
