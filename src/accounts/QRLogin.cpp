#include "QRLogin.h"

#include "AuthEndpoint.h"
#include "Clock.h"
#include "NetworkError.h"

#include <QCoreApplication>
#include <QRegularExpression>

namespace {

struct LoginSession {
    QString sessionId;
    QString qrUrl;
    int expiresIn;
};
BOOST_DESCRIBE_STRUCT(LoginSession, (), (sessionId, qrUrl, expiresIn))

BOOST_DEFINE_ENUM_CLASS(Status, pending, authorized, denied, expired)

struct StatusReply {
    Status status;
    std::optional<QString> accessToken;
    std::optional<QString> refreshToken;
};
BOOST_DESCRIBE_STRUCT(StatusReply, (), (status, accessToken, refreshToken))

bool isValid(const LoginSession& session) {
    static const QRegularExpression id(QRegularExpression::anchoredPattern("[A-Za-z0-9_-]{43}"));
    return id.match(session.sessionId).hasMatch() &&
           session.qrUrl == "vynos://auth?session=" + session.sessionId;
}

} // namespace

namespace QRLogin {

QString Refusal::description() const {
    return reason == denied ? QCoreApplication::translate("QRLogin", "Sign-in declined")
                            : QCoreApplication::translate("QRLogin", "QR code expired");
}

Task<TokenResponse> authorize(std::shared_ptr<SessionNetwork> network,
                              std::function<void(const QString& qrUrl)> display) {
    const auto start = Clock::now();
    const auto session = co_await network->request<LoginSession>(AuthEndpoint::qrStart());
    checkCancelled();
    if (!isValid(session))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    const auto deadline = start + std::chrono::seconds(session.expiresIn);
    if (Clock::now() >= deadline)
        throw Refusal(Refusal::expired);
    display(session.qrUrl);

    while (true) {
        co_await sleepUntil(std::min(Clock::now() + 2s, deadline));
        if (Clock::now() >= deadline)
            throw Refusal(Refusal::expired);
        const auto answer = co_await network->request<StatusReply>(AuthEndpoint::qrStatus(session.sessionId));
        checkCancelled();
        switch (answer.status) {
        case Status::pending:
            break;
        case Status::authorized:
            if (answer.accessToken.value_or(QString()).isEmpty())
                throw NetworkError(NetworkError::Kind::invalidResponse);
            co_return TokenResponse{.accessToken = *answer.accessToken, .refreshToken = answer.refreshToken};
        case Status::denied:
            throw Refusal(Refusal::denied);
        case Status::expired:
            throw Refusal(Refusal::expired);
        }
    }
}

} // namespace QRLogin
