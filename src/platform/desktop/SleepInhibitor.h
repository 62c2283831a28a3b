#pragma once

#include "Observed.h"
#include "SharedPromise.h"

#include <QString>

/// Keeps the computer awake while this object exists, for example during a call or a file transfer, when the
/// person doesn't touch the keyboard or the mouse.
class SleepInhibitor {
public:
    enum class Need {
        nothing,
        /// The computer doesn't suspend, but the screen may turn off.
        computer,
        /// The screen stays on, too.
        screen,
    };

    /// Some desktops show the reason.
    explicit SleepInhibitor(QString reason, Need first = Need::nothing);
    ~SleepInhibitor();

    ObservedValue<Need> need;

private:
    void updateInhibition();

    const QString reason;
    /// Resolved to end the last request to the desktop.
    std::optional<SharedPromise<std::monostate>> endOfRequest;
    QPropertyNotifier change;
};
