#pragma once

#include "SecretsFailure.h"
#include "Task.h"

#include <QByteArray>
#include <compare>

struct SecretWriting {
    /// The desktop may ask the person for a password. Else what is locked is a failure at once.
    bool asks = true;
};

/// One item in the desktop's Secret Service. Nothing of it ever stands on disk in the clear. Each operation
/// may take long: the desktop may ask the person for a password first. Operations are carried out in the
/// order in which they were awaited, also when the waiting task is cancelled.
class SecretItem {
public:
    SecretItem(QString service, QString account)
        : service(std::move(service))
        , account(std::move(account)) {}

    /// None when there is no such item; a locked or missing service is a failure, not none.
    Task<std::optional<QByteArray>> read() const;
    Task<> write(QByteArray data, SecretWriting options = {}) const;
    /// A missing item is no error.
    Task<> remove() const;

    std::strong_ordering operator<=>(const SecretItem&) const = default;

    QString service;
    QString account;
};

/// Where the items lie: in the desktop's Secret Service, or in memory for tests.
class SecretStore {
public:
    static SecretStore& current();
    /// Gives the one that was current before.
    static SecretStore& setCurrent(SecretStore& store);

    virtual ~SecretStore() = default;
    virtual Task<std::optional<QByteArray>> read(SecretItem item) = 0;
    virtual Task<> write(SecretItem item, QByteArray data, SecretWriting options) = 0;
    virtual Task<> remove(SecretItem item) = 0;
};
