#pragma once

#include "Observed.h"

#include <set>
#include <string>

/// Events of the whole computer. Tests emit the signals themselves.
class SystemEvents : public QObject {
    Q_OBJECT
    /// Whether the person can see the screen: it is on, not locked, and not used by another user. The focus
    /// doesn't say that, because a window can keep it behind a lock screen.
    DERIVED(bool, userPresent)

public:
    /// Starts watching when it is first called.
    static SystemEvents& shared();

    /// Adds or removes a reason why the person can't see the screen.
    void setAway(const std::string& sign, bool isAway);

Q_SIGNALS:
    void resumed();
    /// Emitted when the person leaves: the screen is locked, turned off or given to another user, or the
    /// computer is about to sleep.
    void userLeft();
    /// Emitted when a network connection appears, disappears or changes. Use it only as a reason to retry:
    /// services on this computer can be reached without any network.
    void networkChanged(bool available);

protected:
    /// Ignores all reasons when the person types or clicks: a lock screen that has crashed doesn't report its
    /// end, and the computer's lock screen doesn't cover a remote session.
    bool eventFilter(QObject* receiver, QEvent* event) override;

private:
    SystemEvents();
    void update();

    std::set<std::string> awaySigns;
};
