#pragma once

#include "Failure.h"

/// Something that this desktop does not offer, or refused.
class DesktopFailure final : public Failure {
public:
    /// What is wrong, and what the person can do.
    explicit DesktopFailure(QString text)
        : text(std::move(text)) {}
    QString description() const override { return text; }

private:
    QString text;
};
