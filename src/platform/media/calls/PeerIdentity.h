#pragma once

#include "GStreamer.h"

#include <QMutex>
#include <atomic>

/// Who the other end of a call is. GStreamer encrypts for whoever answers, so until that end has shown the
/// certificate that it described, only what leads there passes. Works on every thread.
class PeerIdentity {
public:
    /// The SHA-256 of the certificate.
    void expect(const QByteArray& fingerprint);
    void meet(const QByteArray& certificate);
    bool isKnown() const { return known; }

    bool lets(const GstPadProbeInfo* packet) const;

private:
    QMutex mutex;
    QByteArray expected;
    std::atomic<bool> known = false;
};
