#pragma once

#include <QSslConfiguration>
#include <QString>

namespace service {

/// The certificate of the service for clients on this computer. They trust it because they get it as a file:
/// no authority has signed it.
class Certificate {
public:
    /// Returns the certificate in this folder. Creates a new one if there is none or it has expired.
    static Certificate in(const QString& folder);
    /// Returns a certificate for tests, which exists as long as this process.
    static const Certificate& temporary();

    /// The file for clients: the certificate as PEM, without the key.
    QString file;
    QSslConfiguration configuration;
};

} // namespace service
