#pragma once

#include "Failure.h"

/// Sound or video that can't be played, recorded or read.
class MediaFailure final : public Failure {
public:
    explicit MediaFailure(QString reason)
        : reason(std::move(reason)) {}
    QString description() const override;

    /// For developers.
    QString reason;
};
