#pragma once

#include "Answer.h"
#include "Observed.h"

#include <QString>

/// Keeps the computer awake while this object exists, for example during a call or a file transfer, when the
/// person doesn't touch the keyboard or the mouse.
class KeptAwake {
public:
    enum class Need {
        nothing,
        /// The computer doesn't suspend, but the screen may turn off.
        computer,
        /// The screen stays on, too.
        screen,
    };

    /// Some desktops show the reason.
    explicit KeptAwake(QString reason, Need first = Need::nothing);
    ~KeptAwake();

    ObservedValue<Need> need;

private:
    void ask();

    const QString reason;
    /// Given to end the last request to the desktop.
    std::optional<Answer<std::monostate>> over;
    QPropertyNotifier change;
};
