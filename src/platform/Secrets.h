#pragma once

#include "Failure.h"
#include "Task.h"

#include <QByteArray>

/// Why the desktop's secrets can't be used.
class SecretsFailure final : public Failure {
public:
    enum class Reason {
        /// No program on this desktop keeps secrets.
        missing,
        /// It is locked, and the person did not open it.
        locked,
        /// It answered with an error.
        failed
    };
    explicit SecretsFailure(Reason reason, int status = 0)
        : reason(reason)
        , status(status) {}
    /// What is wrong and what to do.
    QString description() const override;
    int code() const override { return status; }

    Reason reason;
    int status;
};

/// One item in the desktop's Secret Service. Nothing of it ever stands on disk in the clear. Each operation
/// may take long: the desktop may ask the person for a password first.
class SecretItem {
public:
    SecretItem(QString service, QString account)
        : service(std::move(service))
        , account(std::move(account)) {}

    /// None when there is no such item; a locked or missing service is a failure, not none.
    Task<std::optional<QByteArray>> read() const;
    Task<> write(QByteArray data) const;
    /// A missing item is no error.
    Task<> remove() const;

private:
    QString service;
    QString account;
};
