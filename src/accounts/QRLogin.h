#pragma once

#include "Account.h"
#include "NetworkClient.h"

/// Signing in with a phone that is signed in already and scans a code from this screen.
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

/// Shows the text for the code through `display`, then asks the service every two seconds for the phone's
/// answer. The tokens have no account yet.
Task<TokenResponse> authorize(std::shared_ptr<SessionNetwork> network,
                              std::function<void(const QString& qrUrl)> display);

} // namespace QRLogin
