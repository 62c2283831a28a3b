#pragma once

#include "Hands.h"
#include "Session.h"

struct Chat;

/// Opens chats in windows of their own. The program shows one for each of `ChatStore::windows`.
class ChatWindows : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    /// Where a chat shows that the person asks for.
    struct Place {
        /// In a window of its own, not in the main one.
        bool isOwn = false;
        Wish wish;
    };

    /// The window of a chat that has one already comes to the front.
    void open(const Chat& chat);
    /// Where what the person wants now belongs: from the window of a chat another one opens. To be asked
    /// before anything is waited for.
    Place place() const;
    /// Nothing when the person has gone on since: then it is one of their other chats.
    void show(const Chat& chat, const Place& place);

Q_SIGNALS:
    void opened(const QString& room);
};
