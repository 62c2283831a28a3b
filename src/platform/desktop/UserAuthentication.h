#pragma once

#include "Task.h"

#include <QByteArray>
#include <functional>
#include <optional>

/// Checks that the person at the computer is the one who is logged in.
class UserAuthentication {
public:
    /// Asks for the person's login password. `again` is true after a wrong one. Returns nothing if they
    /// cancel.
    using AskPassword = std::function<Task<std::optional<QByteArray>>(bool again)>;

    /// `action` must be in the program's polkit policy. The desktop asks in its own dialog; if it has none,
    /// `askPassword` is called until the password is right. Returns false if the person cancels.
    static Task<bool> confirm(QString action, AskPassword askPassword);
};
