#pragma once

#include "Answer.h"
#include "Observed.h"

#include <QString>

/// Asks the desktop not to let the computer rest, as it does with one that nobody touches: whoever talks, or
/// waits for a large file, has no reason to. What was asked for ends with this.
class KeptAwake {
public:
    enum class Need {
        nothing,
        /// It doesn't fall asleep. The screen may go dark.
        computer,
        /// Somebody looks at it, too.
        screen,
    };

    /// Desktops can show the reason.
    explicit KeptAwake(QString reason, Need first = Need::nothing);
    ~KeptAwake();

    ObservedValue<Need> need;

private:
    void ask();

    const QString reason;
    /// What the desktop was asked for last is over.
    std::optional<Answer<std::monostate>> over;
    QPropertyNotifier change;
};
