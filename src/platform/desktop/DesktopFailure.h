#pragma once

#include "Failure.h"

/// The desktop doesn't support something, or refused it.
class DesktopFailure final : public Failure {
public:
    /// `text` tells the person what is wrong, and what they can do.
    explicit DesktopFailure(QString text)
        : text(std::move(text)) {}
    QString description() const override { return text; }

private:
    QString text;
};
