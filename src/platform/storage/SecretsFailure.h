#pragma once

#include "Failure.h"

/// Why the desktop's secrets can't be used.
class SecretsFailure final : public Failure {
public:
    enum class Reason {
        /// No program on this desktop keeps secrets.
        missing,
        /// It is locked, and the person did not open it.
        locked,
        /// It has no place for them yet, and the person did not want one.
        refused,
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
