#pragma once

#include "Task.h"

#include <QByteArray>
#include <functional>
#include <optional>

/// Makes sure that it is the computer's user who sits before it.
class DeviceOwner {
public:
    /// Asks the person for the password that they log in with; none when they cancelled.
    using AskPassword = std::function<Task<std::optional<QByteArray>>()>;

    /// The action is one of those in the program's policy file. The desktop asks in a dialog of its own;
    /// where it has none, `askPassword` does. False when the person cancelled or the password was wrong.
    static Task<bool> confirm(QString action, AskPassword askPassword);
};
