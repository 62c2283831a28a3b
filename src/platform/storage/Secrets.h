#pragma once

#include "SecretsFailure.h"
#include "Task.h"

#include <QByteArray>
#include <compare>

struct SecretWriting {
    /// Whether the desktop may ask the person for a password. Otherwise, a locked keyring is an error.
    bool asks = true;
};

/// An item in the desktop's Secret Service, which is never stored unencrypted. All operations may take long,
/// because the desktop may ask the person for a password. They run in the order in which they were awaited,
/// even if their tasks are cancelled.
class SecretItem {
public:
    SecretItem(QString service, QString account)
        : service(std::move(service))
        , account(std::move(account)) {}

    /// Returns nothing if there is no such item. Throws if the service is locked or missing.
    Task<std::optional<QByteArray>> read() const;
    Task<> write(QByteArray data, SecretWriting options = {}) const;
    /// Does nothing if there is no such item.
    Task<> remove() const;

    std::strong_ordering operator<=>(const SecretItem&) const = default;

    QString service;
    QString account;
};

/// The place where the items are stored: the desktop's Secret Service, or memory in tests.
class SecretStore {
public:
    static SecretStore& current();
    /// Returns the previous store.
    static SecretStore& setCurrent(SecretStore& store);

    virtual ~SecretStore() = default;
    virtual Task<std::optional<QByteArray>> read(SecretItem item) = 0;
    virtual Task<> write(SecretItem item, QByteArray data, SecretWriting options) = 0;
    virtual Task<> remove(SecretItem item) = 0;
};
