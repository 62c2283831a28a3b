#include "PeerIdentity.h"

#include <QCryptographicHash>
#include <QSslCertificate>

void PeerIdentity::setFingerprint(const QByteArray& fingerprint) {
    const QMutexLocker lock(&mutex);
    expected = fingerprint;
}

void PeerIdentity::verifyCertificate(const QByteArray& certificate) {
    const QMutexLocker lock(&mutex);
    const auto digest = QSslCertificate(certificate).digest(QCryptographicHash::Sha256);
    known = digest.toHex(':').toUpper() == expected;
}

bool PeerIdentity::allowsPacket(const GstPadProbeInfo* packet) const {
    if (known)
        return true;
    // The types of DTLS records in a handshake, including alerts.
    constexpr uchar first = 20, last = 22;
    uchar kind = 0;
    return packet->type & GST_PAD_PROBE_TYPE_BUFFER &&
           gst.buffer_extract(GST_PAD_PROBE_INFO_BUFFER(packet), 0, &kind, 1) == 1 && kind >= first &&
           kind <= last;
}
