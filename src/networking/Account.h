#pragma once

#include <QString>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

/// A signed-in person.
struct Account {
    QString id;
    std::optional<QString> displayName;
    std::optional<QString> email;
    std::optional<QString> username;
    std::optional<QString> avatarUrl;
    std::optional<bool> hasPassword;
    std::optional<int> userType;

    /// The name shown for the account everywhere.
    QString label() const;
    bool operator==(const Account&) const = default;
};
BOOST_DESCRIBE_STRUCT(Account, (), (id, displayName, email, username, avatarUrl, hasPassword, userType))

/// A sign-in: its tokens, and the account that they belong to once the service has returned it.
struct TokenResponse {
    QString accessToken;
    std::optional<QString> refreshToken;
    std::optional<Account> account;

    bool operator==(const TokenResponse&) const = default;
};
BOOST_DESCRIBE_STRUCT(TokenResponse, (), (accessToken, refreshToken, account))

/// All sign-ins that are stored on this computer, in the order of their first use. At most one is active.
struct SavedSessions {
    std::vector<TokenResponse> sessions;
    std::optional<QString> activeID;

    /// Stores a sign-in, replacing an earlier one of the same account, and makes it the active one. Throws if
    /// the account has no id.
    void select(const TokenResponse& token);
    /// Replaces the tokens of a stored sign-in, without making it the active one.
    void renew(const QString& id, const TokenResponse& token);
    /// Replaces the profile that is stored with an account's tokens.
    void update(const Account& account);
    void remove(const QString& id);
    std::optional<TokenResponse> session(const QString& id) const;
    std::optional<TokenResponse> active() const;
    bool operator==(const SavedSessions&) const = default;
};
BOOST_DESCRIBE_STRUCT(SavedSessions, (), (sessions, activeID))
