#include "Account.h"

#include "NetworkError.h"
#include "ShownName.h"

#include <QCoreApplication>

namespace {

auto belongsTo(const QString& id) {
    return [&id](const TokenResponse& session) { return session.account && session.account->id == id; };
}

} // namespace

QString Account::label() const {
    for (const auto& name : {displayName, username, email})
        if (const auto shown = shownName(name.value_or(QString())); !shown.isEmpty())
            return shown;
    return QCoreApplication::translate("Account", "My account");
}

void SavedSessions::select(const TokenResponse& token) {
    if (!token.account || token.account->id.isEmpty())
        throw NetworkError(NetworkError::Kind::invalidResponse);
    const auto id = token.account->id;
    const auto known = std::ranges::find_if(sessions, belongsTo(id));
    if (known == sessions.end())
        sessions.push_back(token);
    else
        *known = token;
    activeID = id;
}

void SavedSessions::renew(const QString& id, const TokenResponse& token) {
    const auto known = std::ranges::find_if(sessions, belongsTo(id));
    if (known == sessions.end())
        return;
    const auto account = known->account;
    *known = token;
    known->account = account;
}

void SavedSessions::update(const Account& account) {
    const auto known = std::ranges::find_if(sessions, belongsTo(account.id));
    if (known != sessions.end())
        known->account = account;
}

void SavedSessions::remove(const QString& id) {
    std::erase_if(sessions, belongsTo(id));
    if (activeID == id)
        activeID.reset();
}

std::optional<TokenResponse> SavedSessions::session(const QString& id) const {
    const auto known = std::ranges::find_if(sessions, belongsTo(id));
    return known == sessions.end() ? std::nullopt : std::optional(*known);
}

std::optional<TokenResponse> SavedSessions::active() const {
    return activeID ? session(*activeID) : std::nullopt;
}
