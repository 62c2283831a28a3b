#pragma once

#include <QObject>

/// The addresses of this program ("vynos://") that the desktop asks it to open. Tests emit the signal
/// themselves.
class OpenedAddresses : public QObject {
    Q_OBJECT
public:
    static OpenedAddresses& shared();

Q_SIGNALS:
    /// Emitted after the window has come to the front. The address is passed on unchanged, because parsing
    /// and formatting it could break its comparison with the original. It comes from outside, so don't trust
    /// it.
    void opened(const QString& address);
};
