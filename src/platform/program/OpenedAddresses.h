#pragma once

#include <QObject>

/// The addresses of this program ("vynos://") that the desktop asks it to open. Tests emit the signal
/// themselves.
class OpenedAddresses : public QObject {
    Q_OBJECT
public:
    static OpenedAddresses& shared();

Q_SIGNALS:
    /// Just as it arrived: an address that was read and written again may fail a comparison with the one that
    /// was sent. It comes from outside, and anything may stand in it. The window has come to the front.
    void opened(const QString& address);
};
