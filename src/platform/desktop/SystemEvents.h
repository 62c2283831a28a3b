#pragma once

#include "Observed.h"

#include <set>
#include <string>

/// What happens to the computer as a whole. Tests emit the signals themselves.
class SystemEvents : public QObject {
    Q_OBJECT
    /// Somebody can see the screen: it is neither locked nor dark nor with another user. Below a lock screen
    /// a window can keep the keyboard.
    DERIVED(bool, attended)

public:
    /// Begins to watch at its first use.
    static SystemEvents& shared();

    /// One of the signs that nobody can see the screen has come or gone.
    void setAway(const std::string& sign, bool isAway);

Q_SIGNALS:
    /// The computer woke from sleep.
    void woke();
    /// The screen was locked, switched off or given to another user, or the computer falls asleep: whoever
    /// sat at it doesn't any longer.
    void left();
    /// A path to other computers came, went or changed. Without one a service on this computer is still
    /// reached, so this is a reason to try again, never one not to try.
    void networkChanged(bool available);

protected:
    /// Whoever types or clicks is there, whatever the signs say: a lock screen that has crashed tells nothing
    /// of its end, and that of the computer itself doesn't cover a session from afar.
    bool eventFilter(QObject* receiver, QEvent* event) override;

private:
    SystemEvents();
    void update();

    std::set<std::string> awaySigns;
};
