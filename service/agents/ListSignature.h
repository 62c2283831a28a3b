#pragma once

#include "Certificate.h"

#include <QSslKey>

namespace service {

/// Signs lists of files in the format of OpenPGP, for `gpgv`. The key is derived from that of the service, so
/// that it stays the same.
class ListSignature {
public:
    explicit ListSignature(const Certificate& certificate)
        : secret(certificate.configuration.privateKey()) {}

    QString fingerprint() const;
    QByteArray keyring() const;
    /// Returns a detached signature.
    QByteArray sign(const QByteArray& content) const { return signature(0, content); }

private:
    /// The public key, in the format of an OpenPGP packet.
    QByteArray key() const;
    QByteArray identity() const;
    QByteArray signature(int kind, const QByteArray& signedContent) const;

    QSslKey secret;
};

} // namespace service
