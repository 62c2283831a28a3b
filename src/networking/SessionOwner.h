#pragma once

#include "Account.h"
#include "NetworkClient.h"

#include <QUuid>

/// What a session needs to know about the sign-in, and how it sends requests.
class SessionOwner {
public:
    virtual QUuid currentSession() const = 0;
    virtual std::optional<Account> account() const = 0;
    virtual std::optional<QString> accessToken() const = 0;
    /// Sends a request for the signed-in account. All such requests go through this function.
    virtual Task<NetworkReply> send(Endpoint endpoint) = 0;
    /// For requests that don't need a sign-in.
    virtual std::shared_ptr<SessionNetwork> network() const = 0;

    /// Expires with the owner, so that sessions which outlive it can tell.
    const std::shared_ptr<const std::monostate> lifetime = std::make_shared<std::monostate>();

protected:
    ~SessionOwner() = default;
};
