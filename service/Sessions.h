#pragma once

#include "World.h"

namespace service {

/// The tokens by which clients show who they are. An access token lasts an hour; a refresh token brings new
/// ones, and counts until one of these is used: an answer that gets lost leaves its client with the old one.
class Sessions {
public:
    struct Tokens {
        QString accessToken;
        std::optional<QString> refreshToken;
    };

    explicit Sessions(World& world)
        : world(world) {}

    Tokens begin(const QString& account);
    /// None when the refresh token is unknown, used or too old.
    std::optional<Tokens> renew(const QString& refreshToken);
    /// None when the access token is unknown or too old.
    const Account* owner(const QString& accessToken);

    /// Access tokens of this account stop to be accepted; refresh tokens still are.
    void expire(const QString& account);
    void revoke(const QString& account);

    /// For tests: a service that gives access tokens alone.
    bool givesRefreshTokens = true;

private:
    /// Whoever shows a new token has got it: the one that brought it stops to count.
    const Token* valid(const QString& id, bool refreshes);
    Tokens issue(const QString& account, const std::optional<QString>& origin);
    void removeAll(const std::function<bool(const Token&)>& condition);

    World& world;
};
BOOST_DESCRIBE_STRUCT(Sessions::Tokens, (), (accessToken, refreshToken))

} // namespace service
