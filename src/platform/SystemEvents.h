#pragma once

#include <QObject>

/// What happens to the computer as a whole. Tests emit the signals themselves.
class SystemEvents : public QObject {
    Q_OBJECT
public:
    /// Begins to watch at its first use.
    static SystemEvents& shared();

    /// Whether a usable network path exists now.
    bool networkAvailable() const;

Q_SIGNALS:
    /// The computer woke from sleep.
    void woke();
    /// A path came, went or changed.
    void networkChanged(bool available);

private:
    SystemEvents();
};
