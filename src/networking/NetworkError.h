#pragma once

#include "Failure.h"

#include <optional>

/// A request to the service has failed.
class NetworkError final : public Failure {
public:
    enum class Kind {
        httpError,
        serverError,
        unavailable,
        invalidURL,
        invalidResponse,
        unauthorized,
        emailSignInRequired
    };

    static NetworkError httpError(int status) { return NetworkError(Kind::httpError, status, {}); }
    /// An error with a text from the service, which is shown unchanged.
    static NetworkError serverError(const QString& detail) {
        return NetworkError(Kind::serverError, 0, detail);
    }
    explicit NetworkError(Kind kind)
        : NetworkError(kind, 0, {}) {}

    /// Whether `error` is a NetworkError of this kind.
    static bool is(const std::exception& error, Kind kind);

    QString description() const override;
    int code() const override { return static_cast<int>(kind); }
    bool operator==(const NetworkError& other) const {
        return kind == other.kind && status == other.status && detail == other.detail;
    }

    Kind kind;
    int status;
    QString detail;

private:
    NetworkError(Kind kind, int status, QString detail)
        : kind(kind)
        , status(status)
        , detail(std::move(detail)) {}
};

/// An error response with an explanation for the person.
class APIRefusal final : public Failure {
public:
    APIRefusal(int status, const QByteArray& data);
    QString description() const override { return text; }
    int code() const override { return status; }

    int status;
    /// The service's identifier for this kind of error.
    std::optional<QString> type;

private:
    QString text;
};

/// The service couldn't pass a message on to the agent's worker.
class VynDeliveryFailure final : public Failure {
public:
    /// Returns nothing if the body describes another error.
    static std::optional<VynDeliveryFailure> parse(const QByteArray& data);
    QString description() const override;

    QString requestId;
    QString messageId;
    bool retryable = false;
};
