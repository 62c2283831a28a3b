#pragma once

#include "Failure.h"

/// The desktop's Secret Service can't be used.
class SecretsFailure final : public Failure {
public:
    enum class Reason {
        /// No Secret Service is running on this desktop.
        missing,
        /// The service is locked, and the person hasn't unlocked it.
        locked,
        /// The service has no keyring yet, and the person has refused to create one.
        refused,
        /// The service answered with an error.
        failed
    };
    explicit SecretsFailure(Reason reason, int status = 0)
        : reason(reason)
        , status(status) {}
    /// Says what is wrong, and what to do.
    QString description() const override;
    int code() const override { return status; }

    Reason reason;
    int status;
};
