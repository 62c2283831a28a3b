#include "Connector.h"

#include "FoldedText.h"

#include <QCoreApplication>
#include <QUrlQuery>
#include <algorithm>

// The functions of `Connector` that send no requests. The others are in ConnectorRequests.cpp.

namespace {

constexpr std::array<QStringView, 6> hiddenProviders{u"apple_music", u"spotify",      u"browser",
                                                     u"twilio",      u"digitalocean", u"composio_twitter"};

bool isFilled(const std::optional<QString>& text) {
    return text && !text->isEmpty();
}

bool contains(const QString& text, const QString& term) {
    return foldedForSearch(text).contains(foldedForSearch(term));
}

/// Returns nothing unless the query contains exactly one such item.
std::optional<QString> onlyValue(const QUrlQuery& query, const QString& name) {
    const auto values = query.allQueryItemValues(name, QUrl::FullyDecoded);
    return values.size() == 1 ? std::optional(values.front()) : std::nullopt;
}

} // namespace

std::optional<Connector::Provider::ScopeOption> Connector::Provider::defaultAccess() const {
    const auto asSet = [](const QStringList& scopes) { return QSet<QString>(scopes.begin(), scopes.end()); };
    for (const auto& option : scopeOptions)
        if (asSet(option.scopes) == asSet(defaultScopes))
            return option;
    return std::nullopt;
}

std::optional<QString> Connector::Connection::label() const {
    return isFilled(accountEmail) ? accountEmail : isFilled(accountName) ? accountName : std::nullopt;
}

bool Connector::Authorization::accepts(const QString& address) const {
    // This also refuses addresses with a path, a port or a user name.
    if (state.isEmpty() || !address.startsWith(u"vynos://integration-callback?"))
        return false;
    const QUrl url(address, QUrl::StrictMode);
    const QUrlQuery query(url);
    const auto granted = onlyValue(query, "grant_status");
    return url.isValid() && onlyValue(query, "provider") == provider && onlyValue(query, "state") == state &&
           onlyValue(query, "success") == u"true" &&
           (granted == u"complete" || granted == u"partial" || granted == u"unknown");
}

bool Connector::canSignIn() const {
    return (provider.supportsOauth && provider.oauthConfigured) || id() == u"composio_linkedin" ||
           id() == u"composio_twitter";
}

bool Connector::isConnected() const {
    return connection && connection->status == u"connected";
}

Connector::Status Connector::status() const {
    if (!connection)
        return Status::available;
    if (!isConnected())
        return Status::reconnectRequired;
    return connection->missingScopes.value_or(QStringList()).isEmpty() ? Status::connected : Status::limited;
}

QString Connector::title(Status status) {
    const auto translated = [](const char* text) { return QCoreApplication::translate("Connector", text); };
    switch (status) {
    case Status::connected:
        return translated("Connected");
    case Status::reconnectRequired:
        return translated("Reconnect required");
    case Status::limited:
        return translated("Limited access");
    default:
        return translated("Available");
    }
}

QString Connector::setup() const {
    if (canSignIn())
        return QStringLiteral("OAuth");
    return id() == u"plaid" ? QStringLiteral("iPhone") : QString();
}

bool Connector::matches(const QString& search) const {
    const auto term = search.trimmed();
    const auto account = connection ? connection->label() : std::nullopt;
    return term.isEmpty() || contains(name(), term) || (account && contains(*account, term));
}

bool Connector::isHidden(const QString& provider) {
    return std::ranges::find(hiddenProviders, provider) != hiddenProviders.end();
}

bool Connector::usesChatSignIn(const QString& provider) {
    return !isHidden(provider) && provider != u"apple_health" && provider != u"plaid" &&
           !provider.endsWith(u"_byok");
}
