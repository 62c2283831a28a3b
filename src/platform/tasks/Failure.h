#pragma once

#include <QString>
#include <exception>

/// An error that a person can read about. Cancellations are not errors: see `Cancelled`.
class Failure : public std::exception {
public:
    /// One sentence for the person who sees it.
    virtual QString description() const = 0;
    /// A number for the log.
    virtual int code() const { return 0; }

    const char* what() const noexcept override;

private:
    mutable QByteArray text;
};

/// What was waited for has been cancelled, or has lost its ground: a chat was cleared, another account is
/// signed in. Whoever is cancelled themselves gets `Cancelled`.
class Interrupted final : public Failure {
public:
    QString description() const override;
};

/// What to show of any error, and what to log of it.
QString describe(const std::exception& error);
int codeOf(const std::exception& error);
QString nameOf(const std::exception& error);
