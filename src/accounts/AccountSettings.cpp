#include "AccountSettings.h"

#include "ChatEvents.h"
#include "Clock.h"
#include "KeyValueStore.h"
#include "LostReply.h"
#include "NetworkError.h"

namespace {

/// The response of the service.
struct Snapshot {
    AccountSettings::Values appSettings;
    qint64 appSettingsRevision;
};
BOOST_DESCRIBE_STRUCT(Snapshot, (), (appSettings, appSettingsRevision))

bool hasTheme(const AccountSettings::Values& settings) {
    const auto theme = settings.find(AccountSettings::themeKey);
    return theme != settings.end() && AccountSettings::themes.contains(theme->second);
}

bool contains(const AccountSettings::Values& settings, const AccountSettings::Values& part) {
    return std::ranges::all_of(part, [&](const auto& entry) {
        const auto found = settings.find(entry.first);
        return found != settings.end() && found->second == entry.second;
    });
}

} // namespace

AccountSettings::AccountSettings(Session session)
    : SessionPart(std::move(session)) {
    const auto& account = this->session.account.id;
    if (account.isEmpty())
        return;
    auto& events = this->session.get<ChatEvents>();
    connect(&events, &ChatEvents::answered, this, [this](const QJsonObject& envelope) {
        if (envelope["type"] == QJsonValue("app_settings.changed"))
            receive(envelope);
    });
    connect(&events, &ChatEvents::received, this, [this](const ChatEvent& event) {
        if (event.type == u"connected")
            refresh();
    });
    if (const auto stored = KeyValueStore::standard().value<Cache>(cacheKey(account)))
        cache = *stored;
}

QString AccountSettings::cacheKey(const QString& account) {
    return "appearance." + account;
}

bool AccountSettings::isCurrent() const {
    return !session.account.id.isEmpty() && session.isCurrent();
}

QString AccountSettings::value(const QString& key) const {
    const auto& known = cache.value();
    for (const auto* settings : {&known.pending, &known.confirmed})
        if (const auto found = settings->find(key); found != settings->end())
            return found->second;
    return {};
}

void AccountSettings::set(const Values& values) {
    if (!isCurrent())
        return;
    auto changed = cache.value();
    for (const auto& [key, value] : values)
        changed.pending[key] = value;
    cache = changed;
    persist();
    sync();
}

void AccountSettings::setUntilSynced(const Values& values) {
    auto changed = cache.value();
    for (const auto& [key, value] : values)
        changed.confirmed[key] = value;
    cache = changed;
}

bool AccountSettings::isUnconfirmed() const {
    const auto& known = cache.value();
    return !known.pending.empty() || known.revision == -1;
}

void AccountSettings::persist() {
    KeyValueStore::standard().setValue(cacheKey(session.account.id), cache.value());
}

void AccountSettings::receive(const QJsonObject& event) {
    const auto payload = event["payload"].isObject() ? event["payload"].toObject() : event;
    if (!isCurrent() || payload["user_id"].toString() != session.account.id)
        return;
    try {
        const auto [settings, revision] = fromJson<Snapshot>(payload, Keys::snakeCase);
        if (!hasTheme(settings) || cache.value().revision >= revision)
            return;
        log.info("Received appearance revision %1 from the account socket", revision);
        accept(settings, revision);
        if (!cache.value().pending.empty())
            sync();
    } catch (const JsonFailure&) {
    }
}

void AccountSettings::accept(const Values& settings, qint64 revision) {
    auto changed = cache.value();
    if (revision > changed.revision) {
        changed.confirmed = settings;
        changed.revision = revision;
        cache = changed;
    }
    persist();
}

void AccountSettings::refresh() {
    needsRefresh = true;
    sync();
}

void AccountSettings::sync() {
    if (!task.isRunning() && isCurrent())
        task = scope.start(run());
}

Task<> AccountSettings::run() {
    while (isCurrent() && (needsRefresh || !cache.value().pending.empty())) {
        const auto sent = cache.value().pending;
        needsRefresh = false;
        try {
            co_await exchange(sent);
        } catch (const std::exception& error) {
            log.error("Appearance sync failed, code %1", codeOf(error));
            if (!needsRefresh && cache.value().pending == sent) {
                if (isOutage(error)) {
                    needsRefresh = true;
                    if (!retry)
                        retry = scope.start(syncLater());
                }
                co_return;
            }
        }
    }
}

/// Tries again after a while. If the realtime channel has survived an outage, no event tells that it is over.
Task<> AccountSettings::syncLater() {
    co_await sleepFor(30s);
    sync();
}

Task<> AccountSettings::exchange(Values sent) {
    Endpoint request{.path = "/users/me/settings"};
    if (!sent.empty()) {
        request.method = HTTPMethod::patch;
        request.body = encodeJson(std::map<QString, Values>{{"app_settings", sent}});
    }
    const auto answer = co_await session.read<Snapshot>(std::move(request));
    if (!isCurrent())
        throw Interrupted();
    if (!hasTheme(answer.appSettings) || answer.appSettingsRevision < 0 ||
        !contains(answer.appSettings, sent))
        throw NetworkError(NetworkError::Kind::invalidResponse);

    auto changed = cache.value();
    // Keep settings that were changed again during the request, to send them next.
    std::erase_if(changed.pending, [&](const auto& entry) {
        const auto done = sent.find(entry.first);
        return done != sent.end() && done->second == entry.second;
    });
    cache = changed;
    accept(answer.appSettings, answer.appSettingsRevision);
    log.info("Synced appearance revision %1", answer.appSettingsRevision);
}
