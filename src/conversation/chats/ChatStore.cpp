#include "ChatStore.h"

#include "APIRequest.h"
#include "ChatChanges.h"
#include "ChatDeliveryQueue.h"
#include "ChatDestination.h"
#include "ChatEvents.h"
#include "ChatHistory.h"
#include "ChatHistoryNotifier.h"
#include "ChatJumps.h"
#include "ChatReadQueue.h"
#include "ChatReadState.h"
#include "ChatVisits.h"
#include "GroupAvatars.h"
#include "GroupExit.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "InboxFocus.h"
#include "InboxPictures.h"
#include "LostReply.h"
#include "MediaPreviews.h"
#include "Membership.h"
#include "MessageReceipts.h"
#include "NetworkError.h"
#include "Outbox.h"
#include "StartAndWait.h"
#include "StoredHistory.h"
#include "SystemEvents.h"
#include "Typing.h"

#include <QGuiApplication>
#include <QPointer>
#include <algorithm>

// This file manages the open and recent chats. ChatStoreEvents.cpp handles the events of the realtime
// channel.

namespace {

constexpr size_t recentCount = 5;
constexpr size_t longHistory = 1000;
/// How long photos stay in memory after their chat was closed.
constexpr auto photoCacheTime = 5min;

} // namespace

ChatStore::ChatStore(Session session)
    : SessionPart(std::move(session))
    , inbox(this->session.get<Inbox>())
    , events(this->session.get<ChatEvents>())
    , deliveryQueue(this->session.get<ChatDeliveryQueue>())
    , readQueue(this->session.get<ChatReadQueue>()) {
    connect(&events, &ChatEvents::handled, this, &ChatStore::receive);
    connect(&inbox, &Inbox::interrupted, this, &ChatStore::scheduleRecovery);
    connect(&readQueue, &ChatReadQueue::interrupted, this, &ChatStore::scheduleRecovery);
    connect(&inbox, &Inbox::rowChanged, this, [this](const QString& id, const Inbox::Change& change) {
        const auto conversation = retainedConversation(id);
        if (!conversation)
            return;
        auto row = conversation->chat.value();
        change(row);
        conversation->chat = row;
    });
    connect(&inbox, &Inbox::rowsLoaded, this, [this] {
        for (const auto& [id, chat] : openConversations())
            if (const auto fresh = inbox.row(id); fresh && *fresh != chat->chat.value())
                chat->historySync.updateFromInbox(*fresh);
        if (!std::exchange(checkDeliveryOnRefresh, false))
            return;
        deliveryQueue.resume();
        scope.start(checkLeftovers());
    });
    // The session only ends after the last requests, which may take a few seconds.
    connect(qApp, &QCoreApplication::aboutToQuit, this, &ChatStore::saveSelection);
    // Creates it at once, to report what was read in earlier runs but not reported yet.
    this->session.get<ChatReadState>();
    scope.start(restore());
}

/// Restores the chat that was open last from the disk.
Task<> ChatStore::restore() {
    const auto recent = RecentChats::of(session);
    // Read in parallel with the inbox.
    const auto reading = recent ? SharedTask(recent->takeLast()) : SharedTask<std::optional<Chat>>();
    co_await inbox.restored;
    co_await session.get<GroupAvatars>().restored;
    const SharedTask pictures(preloadInboxPictures(session));
    const auto last = reading ? co_await reading.value() : std::nullopt;
    const auto isWanted = [this] { return !selection && !session.get<ChatDestination>().place.value(); };
    if (last && isWanted() && !inbox.hidden.contains(last->conversationId)) {
        const auto recent = conversation(inbox.row(last->conversationId).value_or(*last));
        // Load the history first, so that the chat doesn't open empty.
        co_await recent->get<StoredHistory>().restore();
        if (isWanted())
            show(recent);
    }
    co_await pictures.value();
    restored = true;
}

void ChatStore::end() {
    saveSelection();
    ended = true;
    attached = false;
    windows = std::map<QString, std::shared_ptr<Conversation>>();
    frontConversation = QString();
    refreshRetry.stop();
    SessionPart::end();
}

void ChatStore::saveSelection() const {
    // The session may end when another account is already signed in.
    if (!ended && selection && !selection->accessDenied && selection->chat.value().visible())
        RecentChats(session.account.id).remember(selection->chat);
}

InboxFocus* ChatStore::read_focus() const {
    return &session.get<InboxFocus>();
}

ChatVisits* ChatStore::read_visits() const {
    return &session.get<ChatVisits>();
}

OnlinePresence* ChatStore::read_presence() const {
    return &events.presence;
}

void ChatStore::attachWindow() {
    attached = true;
    updateConversations();
    if (listener.isRunning()) {
        events.announce();
        return;
    }
    listener = scope.start([this]() -> Task<> {
        co_await inbox.load({});
        co_await events.listen();
    });
}

void ChatStore::detachWindow() {
    attached = false;
    windowActive = false;
    if (selection && !isOpen(*selection))
        selection->typing.clear();
    updateConversations();
}

// Loaded chats

std::shared_ptr<Conversation> ChatStore::retainedConversation(const QString& id) const {
    conversationsMade.value();
    const auto found = conversations.find(id);
    return found == conversations.end() ? nullptr : found->second.lock();
}

std::shared_ptr<Conversation> ChatStore::conversation(const Chat& row) {
    if (const auto known = retainedConversation(row.conversationId)) {
        known->historySync.updateFromInbox(row);
        return known;
    }
    const auto chat = makeSharedDeletedLater<Conversation>(row, session);
    connect(chat.get(), &Conversation::interrupted, this, &ChatStore::scheduleRecovery);
    connect(&chat->outbox, &Outbox::checked, this,
            [this, chat = chat.get()] { deliveryQueue.sendLeftovers(chat->shared_from_this()); });
    std::erase_if(conversations, [](const auto& conversation) { return conversation.second.expired(); });
    conversations[row.conversationId] = chat;
    conversationsMade = conversationsMade + 1;
    return chat;
}

std::map<QString, std::shared_ptr<Conversation>> ChatStore::openConversations() const {
    auto open = windows.value();
    if (attached && !showingContacts && selection)
        open[selection->id()] = selection;
    return open;
}

bool ChatStore::isOpen(const Conversation& chat) const {
    const auto open = openConversations();
    const auto found = open.find(chat.id());
    return found != open.end() && found->second.get() == &chat;
}

std::vector<std::shared_ptr<Conversation>> ChatStore::loadedChats() const {
    auto open = recentConversations;
    for (const auto& [id, chat] : windows.value())
        open.insert(open.begin(), chat);
    if (selection)
        open.insert(open.begin(), selection);
    return open;
}

QString ChatStore::viewedConversation() const {
    if (!QGuiApplication::focusWindow() || !SystemEvents::shared().userPresent)
        return {};
    if (!frontConversation.value().isEmpty())
        return frontConversation;
    return selection && !showingContacts && windowActive ? selection->id() : QString();
}

void ChatStore::select(std::optional<Chat> chat, Selection options) {
    if (chat)
        inbox.marks.mark(chat->conversationId, false);
    if (chat ? selection && selection->id() == chat->conversationId : !selection)
        return;
    if (chat && options.remembering)
        session.get<ChatVisits>().record();
    const auto next = chat ? conversation(*chat) : nullptr;
    std::erase(recentConversations, next);
    if (selection)
        selection->get<ChatJumps>().showFailedSend = false;
    if (selection && !selection->accessDenied) {
        if (!windows.value().contains(selection->id()))
            selection->typing.clear();
        if (selection->history.loaded().messages.size() <= longHistory)
            recentConversations.insert(recentConversations.begin(), selection);
        if (recentConversations.size() > recentCount)
            recentConversations.pop_back();
        releasePhotosLater(*selection);
    }
    show(next);
}

void ChatStore::bringForward(const Chat& chat) {
    select(chat);
    askedChat = chat.conversationId;
}

void ChatStore::show(std::shared_ptr<Conversation> chat) {
    const auto before = std::exchange(selection, std::move(chat));
    active = selection.get();
    updateConversations();
}

void ChatStore::releasePhotosLater(Conversation& chat) {
    scope.start([this, left = chat.weak_from_this()]() -> Task<> {
        co_await sleepFor(photoCacheTime);
        if (const auto conversation = left.lock();
            conversation && conversation != selection && !isOpen(*conversation))
            conversation->get<MediaPreviews>().release();
    });
}

void ChatStore::prepareWindow(const Chat& chat) {
    if (!session.token())
        return;
    inbox.marks.mark(chat.conversationId, false);
    setWindow(chat.conversationId, conversation(chat));
}

void ChatStore::closeWindow(const Conversation& chat) {
    const auto id = chat.id();
    const auto found = windows.value().find(id);
    if (found == windows.value().end() || found->second.get() != &chat)
        return;
    const auto closed = found->second;
    if (frontConversation.value() == id)
        frontConversation = QString();
    setWindow(id, nullptr);
    if (!isOpen(*closed))
        closed->typing.clear();
    releasePhotosLater(*closed);
}

void ChatStore::follow(const OwnedPart& viewer, const QString& conversation) {
    if (conversation.isEmpty())
        followed.erase(&viewer);
    else
        followed[&viewer] = conversation;
    updateConversations();
}

void ChatStore::setWindow(const QString& id, std::shared_ptr<Conversation> chat) {
    auto changed = windows.value();
    if (chat)
        changed[id] = std::move(chat);
    else
        changed.erase(id);
    windows = std::move(changed);
    updateConversations();
}

void ChatStore::forgetRecent(const QString& id) {
    std::erase_if(recentConversations, [&](const auto& chat) { return chat->id() == id; });
    updateConversations();
}

/// Subscribes to the events of the chats that are open, recent or followed.
void ChatStore::updateConversations() {
    if (ended || (!attached && !listener.isRunning()))
        return;
    QSet<QString> watched;
    for (const auto& chat : loadedChats())
        watched.insert(chat->id());
    for (const auto& [viewer, conversation] : followed)
        watched.insert(conversation);
    scope.start(events.watch(watched));
}

// Changes to whole chats

Task<> ChatStore::refresh(Refresh options) {
    checkDeliveryOnRefresh = true;
    co_await inbox.load({});
    const auto chat = selection;
    if (!options.history || !chat)
        co_return;
    co_await chat->historySync.load({.recheck = options.recheck || chat->historySync.offline()});
    co_await chat->receipts.updateReceipt();
}

Task<> ChatStore::loadDetails(std::shared_ptr<Conversation> chat) {
    const auto known = inbox.revision();
    const bool isFresh = co_await chat->membership.loadDetails(false);
    if (!isFresh || inbox.revision() != known)
        co_return;
    const auto& details = chat->membership.details.value();
    const auto* const own = details ? details->member(session.account.id) : nullptr;
    if (own && own->muteNotifications && own->muteNotifications != chat->chat.value().muteNotifications)
        inbox.confirmMute(*own->muteNotifications, chat->id());
}

void ChatStore::hideChat(const Chat& chat) {
    if (!session.token() || !chat.visible())
        return;
    // A new message has arrived that the user hasn't seen.
    if (const auto now = inbox.row(chat.conversationId); now && now->lastMessageId != chat.lastMessageId)
        return;
    inbox.hidden.hide(chat);
    if (selection && selection->id() == chat.conversationId)
        select(std::nullopt);
}

Task<> ChatStore::exitGroup(std::shared_ptr<Conversation> chat, GroupExit exit) {
    const auto& details = chat->membership.details.value();
    if (chat->chat.value().type != u"group" || !details || details->id != chat->id() || chat->accessDenied ||
        chat->get<ChatChanges>().updatingGroup || chat->accountID() != session.account.id || !session.token())
        throw NetworkError(NetworkError::Kind::unavailable);
    const auto request = exitRequest(exit, *details, session.account.id);
    co_await startAndWait(scope, [this, chat, request] { return leave(chat, request); });
}

Task<> ChatStore::leave(std::shared_ptr<Conversation> chat, Endpoint request) {
    co_await changeAndVerify([&] { return session.perform(request); },
                             [&]() -> Task<bool> { co_return !co_await chat->membership.isMember(); });
    const auto id = chat->id();
    readQueue.cancel(id);
    deliveryQueue.cancel(id);
    Q_EMIT inbox.notificationsObsolete(id);
    chat->reset(Conversation::Reset::lost);
    closeWindow(*chat);
    if (selection == chat)
        show(nullptr);
    conversations.erase(id);
    forgetRecent(id);
    inbox.remove(id);
    co_await inbox.load({});
}

#include "moc_ChatStore.cpp"
