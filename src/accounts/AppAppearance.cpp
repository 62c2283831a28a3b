#include "AppAppearance.h"

#include "ChatEvents.h"
#include "Defaults.h"
#include "LocalData.h"
#include "NetworkError.h"

namespace {

const QString modeKey = "app.dark_mode";
const QString bubbleKey = "app.chat.message_bubble_color";
const QString inkKey = "app.chat.text_color";
const QString avatarsKey = "app.chat.show_avatars";
const QString signedOutKey = "appearance";
const QString lastModeKey = "lastAppearance";

const QStringList modes = {"system", "light", "dark"};
const QStringList bubbles = {"blue", "green"};
const QStringList inks = {"automatic", "white", "black"};

/// What the service answers.
struct Snapshot {
    std::map<QString, QString> appSettings;
    qint64 appSettingsRevision;
};
BOOST_DESCRIBE_STRUCT(Snapshot, (), (appSettings, appSettingsRevision))

/// The place of a setting's value among those it can have; the first for any other text.
int choice(const QStringList& choices, const QString& value) {
    return std::max(0, int(choices.indexOf(value)));
}

bool hasMode(const std::map<QString, QString>& settings) {
    const auto mode = settings.find(modeKey);
    return mode != settings.end() && modes.contains(mode->second);
}

bool contains(const std::map<QString, QString>& settings, const std::map<QString, QString>& part) {
    return std::ranges::all_of(part, [&](const auto& entry) {
        const auto found = settings.find(entry.first);
        return found != settings.end() && found->second == entry.second;
    });
}

int storedMode(const QString& key) {
    return choice(modes, Defaults::standard().value<QString>(key).value_or(QString()));
}

const LocalData ownAppearance([](const QString& account) {
    Defaults::standard().remove(AppAppearance::cacheKey(account));
});

} // namespace

QString AppAppearance::Cache::value(const QString& key) const {
    for (const auto* settings : {&pending, &confirmed})
        if (const auto found = settings->find(key); found != settings->end())
            return found->second;
    return {};
}

AppAppearance::AppAppearance(MacSession session)
    : SessionPart(std::move(session)) {
    mode.setBinding([this] { return Mode(choice(modes, cache.value().value(modeKey))); });
    bubble.setBinding([this] { return Bubble(choice(bubbles, cache.value().value(bubbleKey))); });
    ink.setBinding([this] { return Ink(choice(inks, cache.value().value(inkKey))); });
    avatars.setBinding([this] { return cache.value().value(avatarsKey) != u"off"; });

    if (!this->session.account.id.isEmpty())
        account = this->session.account.id;
    if (account) {
        auto& events = this->session.get<ChatEvents>();
        connect(&events, &ChatEvents::answered, this, [this](const QJsonObject& envelope) {
            if (envelope["type"] == QJsonValue("app_settings.changed"))
                receive(envelope);
        });
        connect(&events, &ChatEvents::received, this, [this](const ChatEvent& event) {
            if (event.type == u"connected")
                refresh();
        });
    }
    const auto stored = account ? Defaults::standard().value<Cache>(cacheKey(*account)) : std::nullopt;
    cache = stored.value_or(Cache{.confirmed = {{modeKey, modes[storedMode(signedOutKey)]}}});
    rememberMode();
    modeChange = mode.addNotifier([this] { rememberMode(); });
}

QString AppAppearance::cacheKey(const QString& account) {
    return "appearance." + account;
}

AppAppearance::Mode AppAppearance::lastMode() {
    return Mode(storedMode(lastModeKey));
}

void AppAppearance::rememberMode() const {
    if (isCurrent() && lastMode() != mode)
        Defaults::standard().setValue(lastModeKey, modes[mode]);
}

bool AppAppearance::isCurrent() const {
    return account && session.isCurrent();
}

void AppAppearance::choose(Mode chosen) {
    if (!account) {
        auto changed = cache.value();
        changed.confirmed[modeKey] = modes[chosen];
        cache = changed;
        Defaults::standard().setValue(signedOutKey, modes[chosen]);
        return;
    }
    const auto& known = cache.value();
    // A mode that is shown already is still sent while the service has never confirmed it.
    if (mode == chosen && known.pending.empty() && known.revision != -1)
        return;
    set({{modeKey, modes[chosen]}});
}

void AppAppearance::chooseBubble(Bubble chosen) {
    if (bubble != chosen)
        set({{bubbleKey, bubbles[chosen]}, {inkKey, inks[Automatic]}});
}

void AppAppearance::chooseInk(Ink chosen) {
    set({{inkKey, inks[chosen]}});
}

void AppAppearance::showAvatars(bool shown) {
    set({{avatarsKey, shown ? "on" : "off"}});
}

void AppAppearance::resetChatTheme() {
    set({{bubbleKey, bubbles[Blue]}, {inkKey, inks[Automatic]}, {avatarsKey, "on"}});
}

void AppAppearance::set(const Settings& values) {
    if (!isCurrent())
        return;
    auto changed = cache.value();
    for (const auto& [key, value] : values)
        changed.pending[key] = value;
    cache = changed;
    persist();
    sync();
}

void AppAppearance::persist() {
    Defaults::standard().setValue(cacheKey(*account), cache.value());
}

void AppAppearance::receive(const QJsonObject& event) {
    const auto payload = event["payload"].isObject() ? event["payload"].toObject() : event;
    if (!isCurrent() || payload["user_id"].toString() != *account)
        return;
    try {
        const auto [settings, revision] = fromJson<Snapshot>(payload, Keys::snakeCase);
        if (!hasMode(settings) || cache.value().revision >= revision)
            return;
        log.info("Received appearance revision %1 from the account socket", revision);
        accept(settings, revision);
        if (!cache.value().pending.empty())
            sync();
    } catch (const JsonFailure&) {
    }
}

void AppAppearance::accept(const Settings& settings, qint64 revision) {
    auto changed = cache.value();
    if (revision > changed.revision) {
        changed.confirmed = settings;
        changed.revision = revision;
        cache = changed;
    }
    persist();
}

void AppAppearance::refresh() {
    needsRefresh = true;
    sync();
}

void AppAppearance::sync() {
    if (!task.isRunning() && isCurrent())
        task = scope.start(run());
}

Task<> AppAppearance::run() {
    while (isCurrent() && (needsRefresh || !cache.value().pending.empty())) {
        const auto sent = cache.value().pending;
        needsRefresh = false;
        try {
            co_await exchange(sent);
        } catch (const std::exception& error) {
            log.error("Appearance sync failed, code %1", codeOf(error));
            if (!needsRefresh && cache.value().pending == sent)
                co_return;
        }
    }
}

Task<> AppAppearance::exchange(Settings sent) {
    Endpoint request{.path = "/users/me/settings"};
    if (!sent.empty()) {
        request.method = HTTPMethod::patch;
        request.body = encodeJson(std::map<QString, Settings>{{"app_settings", sent}});
    }
    const auto answer = co_await session.read<Snapshot>(std::move(request));
    if (!isCurrent())
        throw Interrupted();
    if (!hasMode(answer.appSettings) || answer.appSettingsRevision < 0 || !contains(answer.appSettings, sent))
        throw NetworkError(NetworkError::Kind::invalidResponse);

    auto changed = cache.value();
    // What was changed again during the request stays to be sent.
    std::erase_if(changed.pending, [&](const auto& entry) {
        const auto done = sent.find(entry.first);
        return done != sent.end() && done->second == entry.second;
    });
    cache = changed;
    accept(answer.appSettings, answer.appSettingsRevision);
    log.info("Synced appearance revision %1", answer.appSettingsRevision);
}

#include "moc_AppAppearance.cpp"
