#pragma once

#include "World.h"

namespace service {

/// The access and refresh tokens of clients. Access tokens expire soon, and a refresh token is exchanged for
/// new ones. It remains valid until one of these is used, because the response with them could get lost.
class Sessions {
public:
    struct Tokens {
        QString accessToken;
        std::optional<QString> refreshToken;
    };

    explicit Sessions(World& world)
        : world(world) {}

    Tokens begin(const QString& account);
    /// Returns nothing if the refresh token is unknown, used or expired.
    std::optional<Tokens> renew(const QString& refreshToken);
    /// Returns the account, or null if the access token is unknown or expired.
    const Account* owner(const QString& accessToken);

    /// Invalidates the account's access tokens, but not its refresh tokens.
    void expire(const QString& account);
    void revoke(const QString& account);

    /// Tests can turn this off to simulate a service that only issues access tokens.
    bool givesRefreshTokens = true;

private:
    /// Returns a token if it is valid. Its first use shows that the client has received it, and invalidates
    /// the refresh token that was exchanged for it.
    const Token* valid(const QString& id, bool refreshes);
    Tokens issue(const QString& account, const std::optional<QString>& origin);
    void removeAll(const std::function<bool(const Token&)>& condition);

    World& world;
};
BOOST_DESCRIBE_STRUCT(Sessions::Tokens, (), (accessToken, refreshToken))

} // namespace service
