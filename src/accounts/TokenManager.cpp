#include "TokenManager.h"

#include "EarlierName.h"
#include "Json.h"

namespace {

/// The document may hold a single sign-in, as the first versions of the program wrote it.
std::optional<TokenResponse> singleSignIn(const QByteArray& document) {
    try {
        return decodeJson<TokenResponse>(document);
    } catch (const JsonFailure&) {
        return std::nullopt;
    }
}

} // namespace

Task<std::optional<SavedSessions>> TokenManager::load() const {
    auto document = co_await item.read();
    if (!document && EarlierName::isOurs()) {
        const SecretItem earlier(EarlierName::bundle, item.account);
        document = co_await earlier.read();
        if (document) {
            co_await item.write(*document);
            // Else it would come back after signing out.
            co_await earlier.remove();
        }
    }
    if (!document)
        co_return std::nullopt;
    if (const auto single = singleSignIn(*document)) {
        SavedSessions sessions;
        sessions.select(*single);
        co_return sessions;
    }
    co_return decodeJson<SavedSessions>(*document);
}

Task<> TokenManager::save(SavedSessions sessions, SecretWriting options) const {
    if (sessions.sessions.empty())
        co_await clear();
    else
        co_await item.write(encodeJson(sessions), options);
}
