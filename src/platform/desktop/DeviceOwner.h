#pragma once

#include "Task.h"

#include <QByteArray>
#include <functional>
#include <optional>

/// Makes sure that it is the computer's user who sits before it.
class DeviceOwner {
public:
    /// Asks the person for the password that they log in with, once more after a wrong one; none when they
    /// cancelled.
    using AskPassword = std::function<Task<std::optional<QByteArray>>(bool again)>;

    /// The action is one of those in the program's policy file. The desktop asks in a dialog of its own;
    /// where it has none, `askPassword` does, until the password is right. False when the person cancelled.
    static Task<bool> confirm(QString action, AskPassword askPassword);
};
