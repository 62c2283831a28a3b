#pragma once

#include "Session.h"

struct Chat;

/// Takes the user to where they were mentioned.
class Mentions : public SessionPart {
    Q_OBJECT
public:
    using SessionPart::SessionPart;

    /// The main window shows the chat at the first mention that is left to visit, and offers the others.
    /// Throws what to tell the user when there is none. `row` is the chat as it was chosen.
    Task<> open(Chat row);
};
