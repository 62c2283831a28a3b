#pragma once

#include <QSslConfiguration>
#include <QString>

namespace service {

/// Proves the service to clients on this computer. They trust it through a file, since no authority signs it.
class Certificate {
public:
    /// The one in that folder, made when there is none that can be used.
    static Certificate in(const QString& folder);
    /// One that lasts as long as this process, for tests.
    static const Certificate& temporary();

    /// PEM, for the clients; without the key.
    QString file;
    QSslConfiguration configuration;
};

} // namespace service
