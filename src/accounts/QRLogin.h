#pragma once

#include "Account.h"
#include "NetworkClient.h"

/// The sign-in with a phone that is already signed in, and scans a code on this screen.
namespace QRLogin {

class Refusal final : public Failure {
public:
    enum Reason { denied, expired };
    explicit Refusal(Reason reason)
        : reason(reason) {}
    QString description() const override;
    int code() const override { return reason; }

    Reason reason;
};

/// Passes the text of the code to `display`, then asks the service regularly whether the phone has answered.
/// The tokens have no account yet.
Task<TokenResponse> authorize(std::shared_ptr<SessionNetwork> network,
                              std::function<void(const QString& qrUrl)> display);

} // namespace QRLogin
