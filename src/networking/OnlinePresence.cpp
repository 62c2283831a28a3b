#include "OnlinePresence.h"

#include "ChatEvent.h"

OnlinePresence::OnlinePresence(Clock::duration lifetime)
    : lifetime(lifetime) {}

OnlinePresence::~OnlinePresence() = default;

void OnlinePresence::watch(const QUuid& watcher, const QUuid& user) {
    if (user.isNull())
        watches.erase(watcher);
    else
        watches[watcher] = user;
    schedule();
}

void OnlinePresence::connect(Send send) {
    disconnect();
    this->send = std::move(send);
    schedule();
}

void OnlinePresence::disconnect() {
    send = nullptr;
    pending.reset();
    reset();
}

void OnlinePresence::schedule() {
    if (!send || pending.isRunning())
        return;
    pending = scope.start([this]() -> Task<> {
        co_await sleepFor(100ms);
        pending = {};
        co_await refresh(true);
    });
}

Task<> OnlinePresence::refresh(bool ifChanged) {
    QSet<QUuid> wanted;
    for (const auto& [watcher, user] : watches)
        wanted.insert(user);
    if (!send || (wanted == subscribed && (ifChanged || wanted.isEmpty())))
        co_return;

    for (const auto& user : online.value() - wanted)
        clear(user);
    subscribed = wanted;
    sequence = -1;
    const auto id = QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
    request = id;
    QStringList users;
    for (const auto& user : wanted)
        users += user.toString(QUuid::WithoutBraces);
    users.sort();
    try {
        const auto transport = send;
        co_await transport(id, users);
    } catch (const std::exception&) {
        // Keep a newer subscription that was made in the meantime.
        if (request == id)
            reset();
    }
}

void OnlinePresence::receive(const QString& type, const QJsonObject& message) {
    if (!request || message["request_id"] != QJsonValue(*request))
        return;
    if (type == u"user.presence.invalidated") {
        reset();
        schedule();
        return;
    }
    if (type == u"error" || message["ok"] == QJsonValue(false)) {
        reset();
        return;
    }
    if (type != u"user_presence_update")
        return;

    const auto number = wholeNumber(message["seq"]);
    const auto payload = message["payload"].toObject();
    const QUuid user(payload["user_id"].toString());
    if (!number || *number <= sequence || user.isNull() || !subscribed.contains(user))
        return;
    sequence = *number;
    if (payload["is_online"] != QJsonValue(true)) {
        clear(user);
        return;
    }
    online = online.value() + QSet{user};
    expiry[user].cancel();
    expiry[user] = scope.start([this, user, end = Clock::now() + lifetime]() -> Task<> {
        co_await sleepUntil(end);
        clear(user);
    });
}

void OnlinePresence::clear(const QUuid& user) {
    const auto timer = expiry.extract(user);
    if (timer.empty())
        return;
    online = online.value() - QSet{user};
    timer.mapped().cancel();
}

void OnlinePresence::reset() {
    request.reset();
    subscribed.clear();
    const auto gone = online.value();
    for (const auto& user : gone)
        clear(user);
}

#include "moc_OnlinePresence.cpp"
