#pragma once

#include <QByteArray>
#include <QString>
#include <optional>

/// The desktop's Secret Service, called on the current thread. An answer can take as long as a person needs
/// to enter a password. All functions throw `SecretsFailure`.
namespace Keyring {

std::optional<QByteArray> read(const QString& service, const QString& account);
struct Writing {
    bool asks = true;
};
void write(const QString& service, const QString& account, const QByteArray& data, Writing options = {});
void remove(const QString& service, const QString& account);

} // namespace Keyring
