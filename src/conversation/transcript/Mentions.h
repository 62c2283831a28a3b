#pragma once

#include "Session.h"

struct Chat;

/// Opens chats at the messages that mention the user.
class Mentions : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    /// Shows the chat in the main window, at the first mention that hasn't been visited yet. Throws if there
    /// is none. `row` is the chat as it was when the person chose it.
    Task<> open(Chat row);
};
