#include "NetworkError.h"

#include "Json.h"

#include <QCoreApplication>

namespace {

struct RefusalDetail {
    QString type;
    QString message;
};
BOOST_DESCRIBE_STRUCT(RefusalDetail, (), (type, message))

struct Refusal {
    RefusalDetail error;
};
BOOST_DESCRIBE_STRUCT(Refusal, (), (error))

struct DeliveryDetails {
    QString requestId;
    QString messageId;
    bool retryable;
};
BOOST_DESCRIBE_STRUCT(DeliveryDetails, (), (requestId, messageId, retryable))

struct DeliveryProblem {
    QString type;
    DeliveryDetails details;
};
BOOST_DESCRIBE_STRUCT(DeliveryProblem, (), (type, details))

struct DeliveryResponse {
    DeliveryProblem error;
};
BOOST_DESCRIBE_STRUCT(DeliveryResponse, (), (error))

} // namespace

bool NetworkError::is(const std::exception& error, Kind kind) {
    const auto* const failure = dynamic_cast<const NetworkError*>(&error);
    return failure && failure->kind == kind;
}

QString NetworkError::description() const {
    const auto text = [](const char* source) { return QCoreApplication::translate("NetworkError", source); };
    switch (kind) {
    case Kind::httpError:
        return text(QT_TRANSLATE_NOOP("NetworkError", "Request failed (HTTP %1). Try again.")).arg(status);
    case Kind::serverError:
        return detail;
    case Kind::unavailable:
        return text(QT_TRANSLATE_NOOP("NetworkError", "This is no longer available to your account."));
    case Kind::invalidURL:
        return text(QT_TRANSLATE_NOOP("NetworkError", "Invalid URL."));
    case Kind::invalidResponse:
        return text(QT_TRANSLATE_NOOP("NetworkError", "Unexpected response. Try again."));
    case Kind::unauthorized:
        return text(QT_TRANSLATE_NOOP("NetworkError", "Your session expired. Sign in again."));
    case Kind::emailSignInRequired:
        return text(QT_TRANSLATE_NOOP(
            "NetworkError", "Use Add another account to sign in to this account by email, then try again."));
    }
    return {};
}

APIRefusal::APIRefusal(int status, const QByteArray& data)
    : status(status) {
    try {
        const auto refusal = decodeJson<Refusal>(data);
        type = refusal.error.type;
        text = refusal.error.message;
    } catch (const JsonFailure&) {
        text = NetworkError::httpError(status).description();
    }
}

std::optional<VynDeliveryFailure> VynDeliveryFailure::parse(const QByteArray& data) {
    try {
        const auto [type, details] = decodeJson<DeliveryResponse>(data, Keys::snakeCase).error;
        if (type != u"worker_disconnected" || details.requestId.isEmpty() || details.messageId.isEmpty())
            return std::nullopt;
        VynDeliveryFailure failure;
        failure.requestId = details.requestId;
        failure.messageId = details.messageId;
        failure.retryable = details.retryable;
        return failure;
    } catch (const JsonFailure&) {
        return std::nullopt;
    }
}

QString VynDeliveryFailure::description() const {
    return QCoreApplication::translate("NetworkError", "The message didn’t reach the agent. Try again.");
}
