#include "NotificationInbox.h"

#include "APIRequest.h"
#include "ChatEvents.h"
#include "Clock.h"
#include "Json.h"
#include "NetworkError.h"

#include <QScopeGuard>

namespace {

struct ReadResult {
    QString accountId;
    bool success;
    QString source;
    QString sourceId;
    QString sourceVersion;
    qint64 stateVersion;
    int unreadCount;
};
BOOST_DESCRIBE_STRUCT(ReadResult, (),
                      (accountId, success, source, sourceId, sourceVersion, stateVersion, unreadCount))

struct Result {
    QString accountId;
    QUuid actionId;
    QString action;
    qint64 stateVersion;
    bool success;
};
BOOST_DESCRIBE_STRUCT(Result, (), (accountId, actionId, action, stateVersion, success))

} // namespace

struct NotificationInbox::Page {
    QString accountId;
    std::vector<Notice> items;
    std::optional<QString> nextCursor;
    qint64 stateVersion;
    int unreadCount;
    BOOST_DESCRIBE_CLASS(Page, (), (accountId, items, nextCursor, stateVersion, unreadCount), (), ())
};

NotificationInbox::NotificationInbox(Session session)
    : SessionPart(std::move(session)) {
    count.setBinding([this] { return int(rows.value().size()); });
    error.setBinding([this] {
        const auto ofAction = actionError.value();
        return ofAction.isEmpty() ? loadError.value() : ofAction;
    });
    connect(&this->session.get<ChatEvents>(), &ChatEvents::received, this, [this](const ChatEvent& event) {
        if (event.type != u"connected" && event.type != u"notification.created" &&
            event.type != u"inbox.updated" && event.type != u"agent.ask.updated")
            return;
        revision = revision + 1;
        refreshAfter(shown ? 150ms : 450ms);
    });
    shown.onChange(this, [this] {
        if (shown)
            refreshAfter(revision > 0 ? 150ms : 0ms);
    });
    refreshAfter(450ms);
}

void NotificationInbox::refreshAfter(std::chrono::milliseconds pause) {
    refreshing.reset();
    refreshing = scope.start([this, pause]() -> Task<> {
        co_await sleepFor(pause);
        // The next event cancels this delay, but not a running request. Otherwise, frequent events could
        // prevent all reloads.
        scope.start(reloads.now());
    });
}

Task<> NotificationInbox::load(Load what) {
    if (what.older && (!cursor || loading))
        co_return;
    const auto number = ++newest;
    loading = true;
    const auto done = qScopeGuard([this, number] {
        if (number == newest)
            loading = false;
    });
    try {
        Parameters query{{"limit", "30"}};
        if (what.older)
            query["cursor"] = *cursor;
        const auto page =
            co_await session.read<Page>(APIRequest("/notifications/inbox", HTTPMethod::get, query));
        checkCancelled();
        if (number != newest)
            co_return;
        if (page.accountId != session.account.id)
            throw NetworkError(NetworkError::Kind::invalidResponse);
        if (page.stateVersion < version)
            co_return;
        if (what.older && page.stateVersion != version)
            // The inbox has changed, so the next page doesn't fit the loaded ones any more.
            co_await load({});
        else
            show(page, what);
    } catch (const std::exception& failure) {
        if (number == newest && session.token())
            loadError = describe(failure);
    }
}

void NotificationInbox::show(const Page& page, Load what) {
    auto next = what.older ? rows.value() : std::vector<Notice>();
    QSet<QString> known;
    for (const auto& row : next)
        known.insert(row.id());
    for (const auto& item : page.items) {
        if (known.contains(item.id()))
            continue;
        known.insert(item.id());
        next.push_back(item);
    }
    version = page.stateVersion;
    rows = std::move(next);
    setCursor(page.nextCursor);
    unread = page.unreadCount;
    loadError = QString();
}

void NotificationInbox::setCursor(const std::optional<QString>& next) {
    cursor = next;
    more = next.has_value();
}

Task<> NotificationInbox::markRead(Notice notice) {
    if (notice.isRead || !session.token())
        co_return;
    try {
        const auto result =
            co_await session.read<ReadResult>(APIRequest("/notifications/inbox/read", HTTPMethod::post)
                                                  .json({{"source", notice.source},
                                                         {"source_id", notice.sourceId},
                                                         {"source_version", notice.sourceVersion}}));
        checkCancelled();
        if (!result.success || result.accountId != session.account.id || result.source != notice.source ||
            result.sourceId != notice.sourceId || result.sourceVersion != notice.sourceVersion)
            throw NetworkError(NetworkError::Kind::invalidResponse);
        auto next = rows.value();
        const auto row = std::ranges::find_if(next, [&](const Notice& row) {
            return row.id() == notice.id() && row.sourceVersion == notice.sourceVersion;
        });
        if (row == next.end())
            co_return;
        row->isRead = true;
        rows = std::move(next);
        if (result.stateVersion < version)
            co_return;
        version = result.stateVersion;
        unread = result.unreadCount;
    } catch (const std::exception& failure) {
        if (session.token())
            loadError = describe(failure);
    }
}

Task<> NotificationInbox::apply(Action action, QUuid id) {
    if (updating || !session.token())
        co_return;
    actionError = QString();
    pending = {action, id};
    updating = true;
    const auto done = qScopeGuard([this] { updating = false; });
    const bool clears = action == Action::clear;
    try {
        const auto result = co_await session.read<Result>(
            APIRequest(clears ? "/notifications/inbox/clear" : "/notifications/inbox/mark-read",
                       HTTPMethod::post)
                .json({{"action_id", id.toString(QUuid::WithoutBraces)}}));
        if (!result.success || result.accountId != session.account.id || result.actionId != id ||
            result.action != (clears ? u"clear" : u"mark_read"))
            throw NetworkError(NetworkError::Kind::invalidResponse);
        pending.reset();
        if (result.stateVersion > version) {
            version = result.stateVersion;
            auto next = clears ? std::vector<Notice>() : rows.value();
            for (auto& row : next)
                row.isRead = true;
            rows = std::move(next);
            if (clears)
                setCursor(std::nullopt);
        }
    } catch (const std::exception& failure) {
        if (session.token())
            actionError = describe(failure);
        co_return;
    }
    co_await load({});
}

Task<> NotificationInbox::retry() {
    if (pending)
        co_await apply(pending->first, pending->second);
    else
        co_await load({});
}

#include "moc_NotificationInbox.cpp"
