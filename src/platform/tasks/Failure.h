#pragma once

#include <QString>
#include <exception>

/// An error with a message for the person. Cancellations are not errors: see `Cancelled`.
class Failure : public std::exception {
public:
    /// The message: one sentence.
    virtual QString description() const = 0;
    /// A number for the log.
    virtual int code() const { return 0; }

    const char* what() const noexcept override;

private:
    mutable QByteArray text;
};

/// The result that a task waits for will never arrive: the work was cancelled, the chat was cleared, or
/// another account has signed in. A task that is itself cancelled gets `Cancelled` instead.
class Interrupted final : public Failure {
public:
    QString description() const override;
};

/// The message to show for any error, and what to log about it.
QString describe(const std::exception& error);
int codeOf(const std::exception& error);
QString nameOf(const std::exception& error);
