#pragma once

#include "Account.h"
#include "NetworkClient.h"

#include <QUuid>

/// Who is signed in, as far as a session has to know.
class SessionOwner {
public:
    /// Names the session that is the program's now.
    virtual QUuid currentSession() const = 0;
    virtual std::optional<Account> account() const = 0;
    virtual std::optional<QString> accessToken() const = 0;
    /// The one road by which a request of the signed-in account reaches the service.
    virtual Task<NetworkReply> send(Endpoint endpoint) = 0;
    /// For what anyone may ask.
    virtual std::shared_ptr<SessionNetwork> network() const = 0;

    /// Ends with it, so that what outlives it knows.
    const std::shared_ptr<const std::monostate> lifetime = std::make_shared<std::monostate>();

protected:
    ~SessionOwner() = default;
};
