#pragma once

#include "Failure.h"

/// Sound or video that can't be played, recorded or read.
class MediaFailure : public Failure {
public:
    explicit MediaFailure(QString reason)
        : reason(std::move(reason)) {}
    QString description() const override;

    /// For developers.
    QString reason;
};

/// The sandboxed program that reads a file has ended without an answer, for example because it was killed.
/// The file itself may be fine.
class DecoderFailure final : public MediaFailure {
public:
    DecoderFailure()
        : MediaFailure(QStringLiteral("The sandboxed program has ended.")) {}
};
