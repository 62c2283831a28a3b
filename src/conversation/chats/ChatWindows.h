#pragma once

#include "MacSession.h"

struct Chat;

/// Opens chats in windows of their own. The program shows one for each of `ChatStore::windows`.
class ChatWindows : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    /// The main window shows the chat, or it opens in one of its own.
    enum class Place { mainWindow, ownWindow };

    /// The window of a chat that has one already comes to the front.
    void open(const Chat& chat);
    /// Where what the person wants now belongs: from the window of a chat another one opens. To be asked
    /// before anything is waited for.
    Place place() const;
    void show(const Chat& chat, Place place);

Q_SIGNALS:
    void opened(const QString& room);
};
