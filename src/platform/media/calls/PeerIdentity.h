#pragma once

#include "GStreamer.h"

#include <QMutex>
#include <atomic>

/// Checks the certificate of the other end. GStreamer encrypts the call for anyone who answers, so only
/// packets of the handshake may pass until that end has presented the certificate from its description. Can
/// be used on any thread.
class PeerIdentity {
public:
    /// The SHA-256 of the certificate.
    void setFingerprint(const QByteArray& fingerprint);
    void verifyCertificate(const QByteArray& certificate);
    bool isKnown() const { return known; }

    bool allowsPacket(const GstPadProbeInfo* packet) const;

private:
    QMutex mutex;
    QByteArray expected;
    std::atomic<bool> known = false;
};
