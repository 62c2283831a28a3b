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

Q_SIGNALS:
    void opened(const QString& room);
};
