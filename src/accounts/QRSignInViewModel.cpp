#include "QRSignInViewModel.h"

#include "Http.h"
#include "NetworkError.h"
#include "QRLogin.h"
#include "Secrets.h"

namespace {

QString explain(const std::exception& error) {
    const auto* refusal = dynamic_cast<const NetworkError*>(&error);
    if (refusal && *refusal == NetworkError::httpError(429))
        return QRSignInViewModel::tr("Try again in a minute.");
    const auto* transport = dynamic_cast<const TransportFailure*>(&error);
    const bool isTrusted = !transport || transport->reason != TransportFailure::Reason::notTrusted;
    // A new code doesn't help if the sign-in can't be saved, or if the service's certificate isn't trusted.
    if (dynamic_cast<const QRLogin::Refusal*>(&error) || dynamic_cast<const SecretsFailure*>(&error) ||
        !isTrusted)
        return describe(error);
    return QRSignInViewModel::tr("Couldn’t sign in. Try again.");
}

} // namespace

QRSignInViewModel::QRSignInViewModel(QObject* parent)
    : QObject(parent) {
    model.onChange(this, &QRSignInViewModel::start);
}

void QRSignInViewModel::start() {
    attempt.cancel();
    if (model)
        attempt = scope.start(signIn());
}

Task<> QRSignInViewModel::signIn() {
    // The page may have closed before this task started.
    checkCancelled();
    phase = Loading;
    try {
        co_await model->signInWithQR([this](const QString& shown) {
            text = shown;
            phase = Ready;
        });
        co_return;
    } catch (const std::exception& error) {
        failure = explain(error);
    }
    phase = Failed;
}

#include "moc_QRSignInViewModel.cpp"
