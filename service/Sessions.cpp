#include "Sessions.h"

namespace service {

using namespace std::chrono_literals;

Sessions::Tokens Sessions::begin(const QString& account) {
    removeAll([this](const Token& token) { return token.expires <= world.stamp(); });
    Tokens tokens{.accessToken = add(account, false, 1h)};
    if (givesRefreshTokens)
        tokens.refreshToken = add(account, true, 24h * 60);
    return tokens;
}

std::optional<Sessions::Tokens> Sessions::renew(const QString& refreshToken) {
    const auto* token = world.tokens.find(refreshToken);
    if (!token || !token->refreshes || token->expires <= world.stamp())
        return std::nullopt;
    const auto account = token->account;
    // Without a new one the old one stays in use.
    if (givesRefreshTokens)
        world.tokens.remove(refreshToken);
    return begin(account);
}

const Account* Sessions::owner(const QString& accessToken) const {
    const auto* token = world.tokens.find(accessToken);
    if (!token || token->refreshes || token->expires <= world.stamp())
        return nullptr;
    return world.accounts.find(token->account);
}

void Sessions::expire(const QString& account) {
    removeAll([&](const Token& token) { return token.account == account && !token.refreshes; });
}

void Sessions::revoke(const QString& account) {
    removeAll([&](const Token& token) { return token.account == account; });
}

QString Sessions::add(const QString& account, bool refreshes, std::chrono::minutes lifetime) {
    return world.tokens
        .add(
            {.id = newSecret(), .account = account, .refreshes = refreshes, .expires = world.stamp(lifetime)})
        .id;
}

void Sessions::removeAll(const std::function<bool(const Token&)>& condition) {
    std::vector<QString> ended;
    for (const auto& [id, token] : world.tokens)
        if (condition(token))
            ended.push_back(id);
    for (const auto& id : ended)
        world.tokens.remove(id);
}

} // namespace service
