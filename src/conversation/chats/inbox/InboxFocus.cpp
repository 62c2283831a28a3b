#include "InboxFocus.h"

#include "APIRequest.h"
#include "ChatEvents.h"
#include "ChatReadState.h"
#include "ChatStore.h"
#include "Inbox.h"
#include "SettledApprovals.h"
#include "UnsentChats.h"

#include <QScopeGuard>
#include <algorithm>
#include <climits>

namespace {

struct Look {
    const char* title;
    const char* icon;
    const char* emptyTitle;
};

/// In the order of `Filter`.
constexpr Look looks[] = {
    {QT_TRANSLATE_NOOP("InboxFocus", "All chats"), "bubble.left.and.bubble.right",
     QT_TRANSLATE_NOOP("InboxFocus", "No chats yet")},
    {QT_TRANSLATE_NOOP("InboxFocus", "Unread"), "message.badge",
     QT_TRANSLATE_NOOP("InboxFocus", "No unread chats")},
    {QT_TRANSLATE_NOOP("InboxFocus", "Direct messages"), "person",
     QT_TRANSLATE_NOOP("InboxFocus", "No direct messages")},
    {QT_TRANSLATE_NOOP("InboxFocus", "Groups"), "person.2", QT_TRANSLATE_NOOP("InboxFocus", "No groups")},
    {QT_TRANSLATE_NOOP("InboxFocus", "Mentions"), "at", QT_TRANSLATE_NOOP("InboxFocus", "No mentions")},
    {QT_TRANSLATE_NOOP("InboxFocus", "Unsent"), "tray.and.arrow.up",
     QT_TRANSLATE_NOOP("InboxFocus", "No unsent messages")},
    {QT_TRANSLATE_NOOP("InboxFocus", "Approvals"), "hand.raised",
     QT_TRANSLATE_NOOP("InboxFocus", "No pending approvals")},
};

QList<Chat> ofType(QList<Chat> rows, QStringView type) {
    erase_if(rows, [&](const Chat& row) { return row.type != type; });
    return rows;
}

bool contains(const QList<Chat>& rows, const QString& id) {
    return std::ranges::find(rows, id, &Chat::conversationId) != rows.end();
}

} // namespace

InboxFocus::InboxFocus(Session session)
    : SessionPart(std::move(session))
    , inbox(this->session.get<Inbox>())
    , reading(this->session.get<ChatReadState>()) {
    emptyTitle.setBinding([this] { return tr(looks[int(filter.value())].emptyTitle); });
    usesInboxPages.setBinding([this] {
        const auto chosen = filter.value();
        return chosen == Filter::all || chosen == Filter::direct || chosen == Filter::groups;
    });
    connect(&reading, &ChatReadState::readConfirmed, this, &InboxFocus::readConfirmed);
    connect(&reading, &ChatReadState::clearing, this, &InboxFocus::changed);
    connect(&reading, &ChatReadState::cleared, this, [this](bool success) {
        if (success) {
            auto rows = matches.value();
            for (auto& row : rows)
                row.unreadCount = 0;
            matches = std::move(rows);
        }
        changed();
    });
    connect(&inbox, &Inbox::rowsLoaded, this, [this] {
        if (!usesInboxPages && filter != Filter::approvals)
            requestUpdate();
    });
    connect(&this->session.get<ChatEvents>(), &ChatEvents::received, this, [this](const ChatEvent& event) {
        if (filter == Filter::approvals && ApprovalRecord::mayChange(event))
            requestUpdate();
    });
    this->session.get<SettledApprovals>().ids.onChange(this, &InboxFocus::showApprovals);
}

QVariantList InboxFocus::filters() {
    QVariantList filters;
    for (const auto& look : looks)
        filters.append(QVariantMap{{"title", tr(look.title)}, {"icon", look.icon}});
    return filters;
}

void InboxFocus::choose(Filter filter) {
    if (this->filter == filter)
        return;
    Qt::beginPropertyUpdateGroup();
    this->filter = filter;
    matches = QList<Chat>();
    keptChats = QStringList();
    pendingApprovals.clear();
    showApprovals();
    more = false;
    error = QString();
    pages = 1;
    loadedPages = 0;
    changed();
    Qt::endPropertyUpdateGroup();
}

QList<Chat> InboxFocus::rows() const {
    auto rows = selection();
    erase_if(rows, [this](const Chat& row) { return inbox.hidden.contains(row.conversationId); });
    if (inbox.marks.clearingUnread())
        for (auto& row : rows)
            row.unreadCount = 0;
    // A new chat is at the top, even before pinned ones, until the inbox is reloaded.
    if (filter != Filter::unsent && !std::ranges::is_partitioned(std::as_const(rows), &Chat::pinned))
        std::ranges::stable_partition(rows, &Chat::pinned);
    return rows;
}

QList<Chat> InboxFocus::selection() const {
    switch (filter.value()) {
    case Filter::unread:
        return withKeptChats(unread());
    case Filter::direct:
        return ofType(inbox.chats, u"direct");
    case Filter::groups:
        return ofType(inbox.chats, u"group");
    case Filter::mentions:
        return withKeptChats(matches);
    case Filter::unsent:
        return UnsentChats::rows(inbox.chats, matches, session.get<ChatStore>(), keptChats);
    case Filter::approvals:
        return {};
    default:
        return inbox.chats;
    }
}

QList<Chat> InboxFocus::unread() const {
    const auto& loaded = inbox.chats.value();
    const bool clearing = inbox.marks.clearingUnread();
    QList<Chat> rows;
    for (const auto& row : loaded)
        if ((row.unreadCount > 0 && !clearing) || inbox.marks.contains(row.conversationId))
            rows.push_back(row);
    if (clearing)
        return rows;
    for (const auto& row : matches.value())
        if (row.unreadCount > 0 && !contains(loaded, row.conversationId))
            rows.push_back(row);
    return Chat::ordered(std::move(rows));
}

QList<Chat> InboxFocus::withKeptChats(QList<Chat> rows) const {
    const auto found = rows.size();
    for (const auto& id : keptChats.value())
        if (const auto conversation = session.get<ChatStore>().retainedConversation(id);
            conversation && !conversation->accessDenied && !contains(rows, id))
            rows.push_back(inbox.row(id).value_or(conversation->chat));
    return rows.size() == found ? rows : Chat::ordered(std::move(rows));
}

bool InboxFocus::hasOlderRows() const {
    const auto& loaded = inbox.chats.value();
    const auto isMissing = [&](const QString& id) { return !contains(loaded, id); };
    return inbox.more && (usesInboxPages ||
                          (filter == Filter::unread && std::ranges::any_of(inbox.marks.all(), isMissing)));
}

void InboxFocus::step(int offset) const {
    auto& chats = session.get<ChatStore>();
    QHash<QString, int> places;
    for (const auto& id : shownOrder)
        places.insert(id, int(places.size()));
    auto shown = rows();
    std::ranges::stable_sort(shown, {},
                             [&](const Chat& chat) { return places.value(chat.conversationId, INT_MAX); });
    const auto* const open = chats.active.value();
    const auto found = open ? std::ranges::find(shown, open->id(), &Chat::conversationId) : shown.end();
    const auto count = int(shown.size());
    const auto from = found != shown.end() ? int(found - shown.begin()) : offset < 0 ? count : -1;
    if (const auto target = from + offset; target >= 0 && target < count)
        chats.select(shown[size_t(target)]);
}

void InboxFocus::requestUpdate() {
    if (reloading)
        due = true;
    else
        changed();
}

void InboxFocus::nextPage() {
    ++pages;
    changed();
}

Task<> InboxFocus::reload() {
    if (inbox.marks.clearingUnread() || usesInboxPages) {
        loading = false;
        reloading = false;
        co_return;
    }
    const auto begun = revision.value();
    // Only show progress for pages that the user has requested, not after events.
    loading = pages > loadedPages;
    reloading = true;
    due = false;
    co_await loadRows(begun);
    // A cancelled reload doesn't get here, because the view that would repeat it may be being deleted.
    if (due && revision == begun)
        changed();
}

Task<> InboxFocus::loadRows(int begun) {
    const auto done = qScopeGuard([this, begun] {
        // A newer reload manages these properties itself.
        if (revision != begun)
            return;
        loading = false;
        reloading = false;
    });
    try {
        if (filter == Filter::unsent) {
            auto older = co_await UnsentChats::older(session);
            checkCancelled();
            inbox.hidden.refresh(older);
            matches = std::move(older);
        } else if (filter == Filter::approvals) {
            auto pending = co_await ApprovalRecord::pending(session);
            checkCancelled();
            pendingApprovals = std::move(pending);
            showApprovals();
        } else {
            co_await loadPages();
        }
        loadedPages = pages;
        error = QString();
    } catch (const std::exception& failure) {
        if (revision == begun)
            error = describe(failure);
    }
}

void InboxFocus::showApprovals() {
    approvals.set(session.get<SettledApprovals>().pendingRows(pendingApprovals));
}

Task<> InboxFocus::loadPages() {
    QList<Chat> rows;
    std::optional<QString> cursor;
    const auto key = filter == Filter::unread ? "unread" : "mentions";
    for (int page = 0; page == 0 || (page < pages && cursor); ++page) {
        Parameters query{{key, "true"}, {"limit", "50"}};
        if (cursor)
            query["cursor"] = *cursor;
        const auto fetched =
            co_await session.read<InboxPage>(APIRequest("/conversations/inbox", HTTPMethod::get, query));
        checkCancelled();
        for (const auto& row : fetched.items)
            if (!contains(rows, row.conversationId))
                rows.push_back(row);
        cursor = fetched.hasMore ? fetched.cursor : std::nullopt;
    }
    rows = Chat::ordered(std::move(rows));
    inbox.hidden.refresh(rows);
    matches = rows;
    reading.resume(rows, false, true);
    more = cursor.has_value();
}

/// Updates the row until the next reload.
void InboxFocus::readConfirmed(const QString& chat, const QString& message) {
    if (filter != Filter::unread && filter != Filter::mentions)
        return;
    auto rows = matches.value();
    const auto read = std::ranges::find(rows, chat, &Chat::conversationId);
    if (read != rows.end() && read->lastMessageId == message) {
        read->unreadCount = 0;
        matches = std::move(rows);
    }
    requestUpdate();
}

#include "moc_InboxFocus.cpp"
