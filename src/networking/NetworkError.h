#pragma once

#include "Failure.h"

#include <optional>

/// The general failure of a request to the service.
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
    /// The service's own text, shown as it came.
    static NetworkError serverError(const QString& detail) {
        return NetworkError(Kind::serverError, 0, detail);
    }
    explicit NetworkError(Kind kind)
        : NetworkError(kind, 0, {}) {}

    /// Whether any error is one of these.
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

/// A refusal that the service explains.
class APIRefusal final : public Failure {
public:
    APIRefusal(int status, const QByteArray& data);
    QString description() const override { return text; }
    int code() const override { return status; }

    int status;
    /// The service's name for this kind of refusal.
    std::optional<QString> type;

private:
    QString text;
};

/// A message that was not handed to the agent's worker.
class VynDeliveryFailure final : public Failure {
public:
    /// None when the body tells of something else.
    static std::optional<VynDeliveryFailure> parse(const QByteArray& data);
    QString description() const override;

    QString requestId;
    QString messageId;
    bool retryable = false;
};
