#include "Inbox.h"

#include "APIRequest.h"
#include "ChatDetails.h"
#include "ChatEvents.h"
#include "ChatReadQueue.h"
#include "Clock.h"
#include "ConversationRequests.h"
#include "LostReply.h"
#include "NetworkError.h"
#include "RecentChats.h"
#include "StartAndWait.h"

#include <QScopeGuard>
#include <algorithm>
#include <functional>
#include <span>

namespace {

constexpr int pageSize = 50;

/// `rows`, followed by those of `others` that are missing in it, without duplicates.
QList<Chat> joined(QList<Chat> rows, std::span<const Chat> others) {
    QSet<QString> seen;
    const auto isNew = [&seen](const Chat& row) {
        const auto before = seen.size();
        seen.insert(row.conversationId);
        return seen.size() > before;
    };
    erase_if(rows, std::not_fn(isNew));
    std::ranges::copy_if(others, std::back_inserter(rows), isNew);
    return rows;
}

struct UnreadCount {
    int unreadCount = 0;
};
BOOST_DESCRIBE_STRUCT(UnreadCount, (), (unreadCount))

APIRequest settings(const Chat& chat, const QJsonObject& change) {
    return APIRequest("/conversations/" + pathSegment(chat.conversationId) + "/settings", HTTPMethod::patch)
        .json(change);
}

} // namespace

Inbox::Inbox(Session session)
    : SessionPart(std::move(session))
    , hidden(this->session)
    , marks(this->session)
    , reloads([this] { return load({}); })
    , reads(this->session.get<ChatReadQueue>()) {
    connect(&this->session.get<ChatEvents>(), &ChatEvents::received, this,
            [this](const ChatEvent& event) { tickles.record(event, this->session.account.id); });
    scope.start(restore());
}

Task<> Inbox::restore() {
    if (const auto recent = RecentChats::of(session)) {
        auto rows = (co_await recent->read<QList<Chat>>()).value_or(QList<Chat>());
        pages = std::max(1, int(rows.size() + pageSize - 1) / pageSize);
        // Rows may have been added while the disk was being read.
        erase_if(rows, [this](const Chat& chat) { return row(chat.conversationId).has_value(); });
        set(chats.value() + rows);
    }
    restored.resolve({});
}

/// Runs work in the scope of the session: it continues if the caller is cancelled.
Task<> Inbox::own(Task<> work) {
    co_await startAndWait(scope, [work = std::move(work)]() mutable { return std::move(work); });
}

// Rows

std::optional<Chat> Inbox::row(const QString& id) const {
    const auto found = std::ranges::find(chats.value(), id, &Chat::conversationId);
    return found == chats.value().end() ? std::nullopt : std::optional(*found);
}

void Inbox::set(const QList<Chat>& rows) {
    if (rows == chats.value())
        return;
    chats = rows;
    const auto recent = RecentChats::of(session);
    // Don't overwrite the stored rows before they have been restored.
    if (!recent || !restored.isResolved())
        return;
    recent->saveInbox(rows);
}

void Inbox::change(const QString& id, const Change& change) {
    Q_EMIT rowChanged(id, change);
    auto rows = chats.value();
    const auto found = std::ranges::find(rows, id, &Chat::conversationId);
    if (found == rows.end())
        return;
    change(*found);
    set(rows);
}

void Inbox::insert(const Chat& chat) {
    // If the reply to its creation was lost, the chat may already be in the list, but at the end.
    const auto known = row(chat.conversationId);
    if (known && (known->lastMessageAt || known->lastMessageId))
        return;
    noteLocalChange();
    auto rows = chats.value();
    erase_if(rows, [&](const Chat& row) { return row.conversationId == chat.conversationId; });
    rows.insert(rows.begin(), known.value_or(chat));
    if (!rows.front().lastMessageAt)
        rows.front().lastMessageAt = Clock::date().toString(Qt::ISODateWithMs);
    set(rows);
}

void Inbox::remove(const QString& id) {
    noteLocalChange();
    auto rows = chats.value();
    erase_if(rows, [&](const Chat& row) { return row.conversationId == id; });
    set(rows);
}

// Pages

Task<> Inbox::load(Load options) {
    co_await restored;
    if (marks.clearingUnread() || !session.token())
        co_return;
    const bool isRequested = options.older && loadingOlder;
    loadingOlder = loadingOlder || options.older;
    if (loading) {
        reloadRequested |= !isRequested;
        co_return;
    }
    loading = true;
    co_await own(loadRows(!options.older));
}

/// `refreshing` is false if only an older page is wanted.
Task<> Inbox::loadRows(bool refreshing) {
    const auto done = qScopeGuard([this] {
        loading = false;
        loadingOlder = false;
    });
    bool isOld = false;
    do {
        reloadRequested = false;
        reloads.begin();
        reads.beginRows();
        const auto begun = changes;
        const bool older = loadingOlder;
        const int wanted = pages + older;
        try {
            auto inbox = co_await fetch(wanted);
            checkCancelled();
            // “Mark all as read” reloads the inbox when it has finished.
            if (marks.clearingUnread() || !session.token())
                co_return;
            isOld = changes != begun;
            if (!isOld)
                accept(std::move(inbox), wanted);
        } catch (const std::exception& failure) {
            if (!session.token())
                co_return;
            isOld = false;
            fail(failure, refreshing);
        }
        if (older && !isOld)
            loadingOlder = false;
        refreshing |= reloadRequested;
    } while (isOld || reloadRequested);
}

Task<Inbox::Rows> Inbox::fetch(int wanted) const {
    Rows inbox;
    std::optional<QString> cursor;
    for (int page = 0; page == 0 || (page < wanted && cursor); ++page) {
        auto fetched = co_await session.read<InboxPage>(ConversationRequests::inbox(cursor));
        std::ranges::move(fetched.items, std::back_inserter(inbox.rows));
        cursor = fetched.hasMore ? fetched.cursor : std::nullopt;
    }
    inbox.more = cursor.has_value();
    co_return inbox;
}

/// The service may omit the time of a chat without messages, which would then be sorted to the end.
void Inbox::keepBeginning(Chat& fetched) const {
    if (fetched.lastMessageAt || fetched.lastMessageId)
        return;
    if (const auto known = row(fetched.conversationId); known && !known->lastMessageId)
        fetched.lastMessageAt = known->lastMessageAt;
}

void Inbox::accept(Rows inbox, int wanted) {
    // A chat that moves to the top between two requests is missing in all pages. Its event triggers another
    // load.
    const bool mayMiss = wanted > 1 && (reloads.isDue() || reloadRequested);
    const bool isComplete = !inbox.more && !mayMiss;

    for (auto& row : inbox.rows)
        keepBeginning(row);
    const auto known = mayMiss ? std::span(chats.value()) : std::span<const Chat>();
    auto rows = Chat::ordered(joined(std::move(inbox.rows), known));
    reloadRequested |=
        std::ranges::any_of(rows, [this](const Chat& row) { return reads.mayCountReadMessages(row); });
    for (auto& row : rows)
        row = reads.applyingReads(tickles.applying(std::move(row)));
    hidden.refresh(rows);

    const Loaded change{
        .previous = chats.value(), .initial = !loaded, .paging = pages < wanted, .complete = isComplete};
    set(rows);
    loaded = true;
    more = inbox.more;
    pages = wanted;
    owesRows = false;
    offline = false;
    error = QString();
    Q_EMIT rowsLoaded(change);

    scope.start(updateBadge());
}

void Inbox::fail(const std::exception& failure, bool refreshing) {
    offline = isOutage(failure);
    error = offline ? tr("Offline. Showing recent chats.") : describe(failure);
    if (!refreshing)
        return;
    owesRows = offline;
    if (offline)
        Q_EMIT interrupted();
}

Task<> Inbox::readBadge() {
    if (!session.token())
        co_return;
    const auto asked = ++badgeRevision;
    owesBadge = false;
    try {
        const auto count = co_await session.read<UnreadCount>(
            APIRequest("/user-conversations/unread-count", HTTPMethod::get));
        if (badgeRevision == asked && session.token())
            unreadCount = count.unreadCount;
    } catch (const std::exception& failure) {
        if (badgeRevision != asked || !session.token() || !isOutage(failure))
            co_return;
        owesBadge = true;
        Q_EMIT interrupted();
    }
}

void Inbox::clearBadge() {
    ++badgeRevision;
    unreadCount = 0;
}

Task<> Inbox::recover() {
    if (owesRows && !loading)
        co_await load({});
    else if (owesBadge)
        co_await updateBadge();
}

// Settings of a chat that are shown in its row

Task<> Inbox::mute(Chat chat) {
    co_await own(changeMute(std::move(chat)));
}

Task<> Inbox::changeMute(Chat chat) {
    const bool muted = !chat.muteNotifications.value_or(false);
    const auto member =
        co_await session.read<ChatDetails::Member>(settings(chat, {{"mute_notifications", muted}}));
    if (member.userId != session.account.id || member.muteNotifications != muted)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    confirmMute(muted, chat.conversationId);
}

Task<> Inbox::pin(Chat chat) {
    co_await own(reportFailure(sendPin(std::move(chat))));
}

Task<> Inbox::changePin(Chat chat) {
    co_await own(sendPin(std::move(chat)));
}

Task<> Inbox::sendPin(Chat chat) {
    const bool pinned = !chat.pinned;
    co_await session.perform(settings(chat, {{"pinned", pinned}}));
    noteLocalChange();
    // Only update the other copies of the row: the list changes when it is reloaded in its new order. An old
    // chat may no longer be part of the loaded pages.
    Q_EMIT rowChanged(chat.conversationId, [pinned](Chat& row) { row.pinned = pinned; });
    co_await load({});
}

Task<> Inbox::reportFailure(Task<> change) {
    try {
        co_await std::move(change);
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
}

void Inbox::confirmMute(bool muted, const QString& id) {
    noteLocalChange();
    if (muted)
        Q_EMIT notificationsObsolete(id);
    change(id, [&](Chat& row) { row.muteNotifications = muted; });
}

#include "moc_Inbox.cpp"
