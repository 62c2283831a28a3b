#pragma once

#include "Certificate.h"

#include <QSslKey>

namespace service {

/// Signs lists of files as OpenPGP has it, for `gpgv`. The key follows from the service's own one, so that it
/// stays the same.
class ListSignature {
public:
    explicit ListSignature(const Certificate& certificate)
        : secret(certificate.configuration.privateKey()) {}

    QString fingerprint() const;
    QByteArray keyring() const;
    /// Detached from its content.
    QByteArray sign(const QByteArray& content) const { return signature(0, content); }

private:
    /// As it is published.
    QByteArray key() const;
    QByteArray identity() const;
    QByteArray signature(int kind, const QByteArray& signedContent) const;

    QSslKey secret;
};

} // namespace service
