#include "Sessions.h"

#include <algorithm>

namespace service {

using namespace std::chrono_literals;

Sessions::Tokens Sessions::begin(const QString& account) {
    return issue(account, {});
}

std::optional<Sessions::Tokens> Sessions::renew(const QString& refreshToken) {
    const auto* token = valid(refreshToken, true);
    if (!token)
        return std::nullopt;
    const auto account = token->account;
    // The client has repeated the request, because the first response was lost, or because two programs share
    // the sign-in. Both get the same tokens.
    const auto unused = [&](bool refreshes) {
        const auto found = std::ranges::find_if(world.tokens, [&](const auto& entry) {
            const auto& known = entry.second;
            return known.origin == refreshToken && known.refreshes == refreshes &&
                   known.expires > world.stamp();
        });
        return found == world.tokens.end() ? QString() : found->first;
    };
    if (const Tokens known{unused(false), unused(true)};
        !known.accessToken.isEmpty() && !known.refreshToken->isEmpty())
        return known;
    removeAll([&](const Token& known) { return known.origin == refreshToken; });
    return issue(account, refreshToken);
}

const Account* Sessions::owner(const QString& accessToken) {
    const auto* token = valid(accessToken, false);
    return token ? world.accounts.find(token->account) : nullptr;
}

void Sessions::expire(const QString& account) {
    removeAll([&](const Token& token) { return token.account == account && !token.refreshes; });
}

void Sessions::revoke(const QString& account) {
    removeAll([&](const Token& token) { return token.account == account; });
}

const Token* Sessions::valid(const QString& id, bool refreshes) {
    const auto* token = world.tokens.find(id);
    if (!token || token->refreshes != refreshes || token->expires <= world.stamp())
        return nullptr;
    if (const auto origin = token->origin) {
        world.tokens.remove(*origin);
        for (const auto& [other, sibling] : world.tokens)
            if (sibling.origin == origin)
                world.tokens.edit(other).origin.reset();
    }
    return token;
}

Sessions::Tokens Sessions::issue(const QString& account, const std::optional<QString>& origin) {
    removeAll([this](const Token& token) { return token.expires <= world.stamp(); });
    const auto add = [&](bool refreshes, std::chrono::minutes lifetime) {
        return world.tokens
            .add({.id = newSecret(),
                  .account = account,
                  .refreshes = refreshes,
                  .expires = world.stamp(lifetime),
                  // If there is no new refresh token, the old one remains valid.
                  .origin = givesRefreshTokens ? origin : std::nullopt})
            .id;
    };
    Tokens tokens{.accessToken = add(false, 1h)};
    if (givesRefreshTokens)
        tokens.refreshToken = add(true, 24h * 60);
    return tokens;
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
