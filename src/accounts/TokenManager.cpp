#include "TokenManager.h"

#include "Json.h"

namespace {

/// Reads a document with a single sign-in, which the first versions of the program have written. Returns
/// nothing for other documents.
std::optional<TokenResponse> singleSignIn(const QByteArray& document) {
    try {
        return decodeJson<TokenResponse>(document);
    } catch (const JsonFailure&) {
        return std::nullopt;
    }
}

} // namespace

Task<std::optional<SavedSessions>> TokenManager::load() const {
    const auto document = co_await item.read();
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
