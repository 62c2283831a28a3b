#include "ChatInboxViewModel.h"

#include "ChatDraft.h"
#include "ChatEvents.h"
#include "ChatJumps.h"
#include "ChatReadState.h"
#include "ChatVisits.h"
#include "ChatWindows.h"
#include "Clock.h"
#include "Inbox.h"
#include "InboxFocus.h"
#include "Membership.h"
#include "Outbox.h"
#include "UserInput.h"

#include <algorithm>
#include <climits>

namespace {

/// Longer than the mouse needs to get to a chat. After this time, the newest chats are first again, even if
/// the mouse is still moving, for example to select text.
constexpr auto longestMovement = 5s;

} // namespace

ChatInboxViewModel::ChatInboxViewModel() {
    searching.setBinding(
        [this] { return chats.value() && !chats->read_visits()->search.text.value().trimmed().isEmpty(); });
    showsApprovals.setBinding([this] {
        return !searching && chats.value() && chats->read_focus()->filter == InboxFilter::approvals;
    });
    openRow.setBinding([this] {
        const auto* const open = chats.value() ? chats->active.value() : nullptr;
        return open ? int(shown.value().indexOf(open->id())) : -1;
    });
    starting.setBinding([this] {
        if (!chats.value() || !isEmpty())
            return false;
        const bool isNew = !chats->inbox.loaded && chats->inbox.error.value().isEmpty();
        return isNew || chats->inbox.loading || chats->read_focus()->loading;
    });
    emptyTitle.setBinding([this] {
        if (!chats.value() || starting || !isEmpty())
            return QString();
        const auto& focus = *chats->read_focus();
        const bool mayHaveMore = focus.hasOlderRows() || focus.more || !focus.error.value().isEmpty();
        return mayHaveMore ? QString() : focus.emptyTitle.value();
    });
    pageTitle.setBinding([this] {
        if (!chats.value())
            return QString();
        return chats->read_focus()->more             ? tr("Load more")
               : chats->read_focus()->hasOlderRows() ? tr("Load older chats")
                                                     : QString();
    });
    loadingPage.setBinding([this] {
        return chats.value() &&
               (chats->read_focus()->more ? chats->read_focus()->loading : chats->inbox.loadingOlder);
    });
    hiddenLast.setBinding([this] { return chats.value() ? chats->inbox.hidden.undo.value() : QString(); });
    canUndoHiding.setBinding([this] { return !hiddenLast.value().isEmpty(); });
    revision.setBinding([this] { return chats.value() ? chats->read_focus()->revision.value() : 0; });

    chats.onChange(this, &ChatInboxViewModel::follow);
    hovered.onChange(this, [this] { update(); });
    scrolled.onChange(this, [this] {
        if (!scrolled)
            update(Order::newestFirst);
    });
    revision.onChange(this, [this] { reload(); });
    hiddenLast.onChange(this, [this] {
        if (!canUndoHiding) {
            undoing.stop();
            return;
        }
        undoing.run(hiddenLast, [this]() -> Task<> {
            co_await sleepFor(5s);
            endUndo();
        });
        Q_EMIT chatHidden();
    });
    searching.onChange(this, [this] {
        endUndo();
        reload();
    });
}

ChatInboxViewModel::~ChatInboxViewModel() {
    endUndo();
}

bool ChatInboxViewModel::isEmpty() const {
    return shown.value().isEmpty() && !(showsApprovals && chats->read_focus()->approvals.count > 0);
}

void ChatInboxViewModel::follow() {
    disconnect(events);
    followed = chats.value();
    reloading.stop();
    if (chats.value())
        events = connect(&chats->events, &ChatEvents::received, this, [this](const ChatEvent& event) {
            typing.receive(event, chats->session.account.id);
        });
    update();
    reload();
}

void ChatInboxViewModel::update(Order order) {
    QList<Chat> list;
    if (chats.value())
        chats->read_focus()->keptChats = chatsToKeep();
    sources.observe([&] {
        if (chats.value())
            list = chats->read_focus()->rows();
    });
    if (order == Order::steadyForMouse)
        keepPlaces(list);
    else
        waiting.stop();
    auto next = rowsFor(list);
    const bool wasAway = openRow < 0;
    QStringList ids;
    for (const auto& row : next)
        ids.append(row.id());
    shown = ids;
    if (chats.value())
        chats->read_focus()->shownOrder = ids;
    shownFilter = chats.value() ? chats->read_focus()->filter.value() : InboxFilter::all;
    rows.set(std::move(next));
    if (wasAway && openRow >= 0)
        Q_EMIT openChatAppeared();
}

/// The chats that stay in a filtered list although they don't match any more: the open one and, while the
/// mouse is over the list, those that were open before. Otherwise, other rows would move under the mouse.
QStringList ChatInboxViewModel::chatsToKeep() const {
    const auto& focus = *chats->read_focus();
    const auto open = chats->active.value() ? chats->active->id() : QString();
    auto staying = hovered ? focus.keptChats.value() : QStringList();
    if (focus.filter == shownFilter && shown.value().contains(open) && !staying.contains(open))
        staying.append(open);
    return staying;
}

/// Moves chats back to where they are shown, so that none moves just before a click on it: all of them while
/// the mouse is moving, and the one under the mouse while it rests.
void ChatInboxViewModel::keepPlaces(QList<Chat>& list) {
    const auto& input = UserInput::shared();
    const auto sorted = list;
    // The newest chats are out of view anyway, and the view would scroll when they move to the top.
    const bool isScrolled = hovered && scrolled;
    if (input.usesMouse && !isRearranged(list)) {
        if (input.pointing || isScrolled)
            keepAllPlaces(list);
        else
            keepHoveredPlace(list);
    }

    const bool isSorted = std::ranges::equal(list, sorted, {}, &Chat::conversationId, &Chat::conversationId);
    // Observe the mouse only while chats are waiting for it, and not whenever it moves.
    mouse.observe([&] {
        if (!isSorted && input.usesMouse && !input.pointing)
            hoveredRow.value();
    });
    if (isSorted || isScrolled || !input.pointing)
        return waiting.stop();
    waiting.run(true, [this]() -> Task<> {
        co_await sleepFor(longestMovement);
        update(Order::newestFirst);
    });
}

QHash<QString, int> ChatInboxViewModel::places() const {
    QHash<QString, int> places;
    for (int row = 0; row < rows.rowCount(); ++row)
        places.insert(rows.at(row).id(), row);
    return places;
}

/// Returns whether the person has chosen another filter, or has pinned or opened a chat that was elsewhere.
bool ChatInboxViewModel::isRearranged(const QList<Chat>& list) const {
    if (!chats.value() || chats->read_focus()->filter != shownFilter)
        return true;
    const auto open = chats->active.value() ? chats->active->id() : QString();
    return std::ranges::any_of(list, [&, places = places()](const Chat& chat) {
        const auto place = places.constFind(chat.conversationId);
        return place == places.cend() ? chat.pinned || chat.conversationId == open
                                      : chat.pinned != rows.at(*place).chat.pinned;
    });
}

/// New chats come last.
void ChatInboxViewModel::keepAllPlaces(QList<Chat>& list) const {
    std::ranges::stable_sort(list, {}, [places = places()](const Chat& chat) {
        return places.value(chat.conversationId, INT_MAX);
    });
}

/// Moves the chat under the mouse back to its row. The others stay sorted around it.
void ChatInboxViewModel::keepHoveredPlace(QList<Chat>& list) const {
    const int row = hoveredRow;
    if (row < 0 || row >= std::min<qsizetype>(rows.rowCount(), list.size()))
        return;
    const auto& hovered = rows.at(row).chat;
    const auto found = std::ranges::find(list, hovered.conversationId, &Chat::conversationId);
    // Don't mix pinned chats with others.
    if (found != list.end() && list[row].pinned == hovered.pinned)
        list.move(found - list.begin(), row);
}

void ChatInboxViewModel::reload() {
    if (chats.value() && !searching)
        reloading.run(revision, [this] { return chats->read_focus()->reload(); });
    else
        reloading.stop();
}

std::vector<InboxRow> ChatInboxViewModel::rowsFor(const QList<Chat>& list) const {
    const bool separated = chats.value() && chats->read_focus()->filter != InboxFilter::unsent;
    std::vector<InboxRow> shown;
    shown.reserve(size_t(list.size()));
    bool wasPinned = false;
    for (const auto& chat : list) {
        shown.push_back({.chat = chat, .followsPinned = separated && wasPinned && !chat.pinned});
        wasPinned = chat.pinned;
    }
    return shown;
}

void ChatInboxViewModel::open(const Chat& chat) {
    chats->select(chat);
    if (auto* const conversation = chats->active.value())
        conversation->get<ChatJumps>().showFailedSend = conversation->outbox.failedSend() != nullptr;
}

void ChatInboxViewModel::openWindow(const Chat& chat) {
    chats->session.get<ChatWindows>().open(chat);
}

void ChatInboxViewModel::drop(const Chat& chat, const QList<QUrl>& files) {
    if (files.isEmpty() || !std::ranges::all_of(files, &QUrl::isLocalFile))
        return;
    if (auto* const conversation = openForDrop(chat))
        conversation->draft.imports.addUnseen(files);
}

Conversation* ChatInboxViewModel::openForDrop(const Chat& chat) {
    // The row may have disappeared while the files were being dragged over it.
    if (!shown.value().contains(chat.conversationId) || !chats->session.token() || chats->showingContacts)
        return nullptr;
    const auto now = chats->inbox.row(chat.conversationId).value_or(chat);
    if (!now.visible() || now.historyMembershipId != chat.historyMembershipId)
        return nullptr;
    const auto open = chats->retainedConversation(chat.conversationId);
    if (open && open->membership.postingRestriction())
        return nullptr;
    chats->select(now);
    return chats->active;
}

void ChatInboxViewModel::openAt(int row) {
    if (row >= 0 && row < rows.rowCount())
        open(rows.at(row).chat);
}

void ChatInboxViewModel::loadPage() {
    if (chats->read_focus()->more)
        chats->read_focus()->nextPage();
    else
        scope.start(chats->inbox.load({.older = true}));
}

void ChatInboxViewModel::undoHiding() {
    chats->inbox.hidden.show(hiddenLast);
    update(Order::newestFirst);
}

void ChatInboxViewModel::endUndo() {
    if (followed)
        followed->inbox.hidden.undo = QString();
}

void ChatInboxViewModel::markRead(const Chat& chat) {
    chats->session.get<ChatReadState>().clearUnread(chat);
}

void ChatInboxViewModel::markUnread(const Chat& chat) {
    chats->inbox.marks.mark(chat.conversationId, true);
}

void ChatInboxViewModel::hide(const Chat& chat) {
    chats->hideChat(chat);
}

void ChatInboxViewModel::pin(const Chat& chat) {
    scope.start(chats->inbox.pin(chat));
}

void ChatInboxViewModel::mute(const Chat& chat) {
    scope.start([this, chat]() -> Task<> {
        try {
            co_await chats->inbox.mute(chat);
        } catch (const std::exception& failure) {
            Q_EMIT failed(describe(failure));
        }
    });
}

#include "moc_ChatInboxViewModel.cpp"
