#include "WindowNavigation.h"

#include "ChatJumps.h"
#include "ChatReadState.h"
#include "Inbox.h"
#include "InboxLookup.h"
#include "NewChats.h"
#include "ReadingPositions.h"
#include "UserInput.h"

#include <algorithm>

WindowNavigation::WindowNavigation() {
    people.setBinding([this] { return chats.value() && chats->showingContacts; });
    search.setBinding([this] { return chats.value() ? visits().search.text.value() : QString(); });
    chats.onChange(this, &WindowNavigation::follow);
}

WindowNavigation::~WindowNavigation() = default;

ChatVisits& WindowNavigation::visits() const {
    return *chats->read_visits();
}

void WindowNavigation::setSearch(const QString& text) {
    if (text.isEmpty())
        visits().clearSearch();
    else
        visits().search.setText(text);
}

void WindowNavigation::follow() {
    contacts = makeSharedDeletedLater<ContactsStore>(chats->session);
    directory = contacts.get();
    contacts->actionError.onChange(this, [this] {
        if (const auto problem = contacts->actionError.value(); !problem.isEmpty()) {
            actionError = problem;
            contacts->actionError = QString();
        }
    });
    people.onChange(this, &WindowNavigation::cancelOpening);
}

void WindowNavigation::cancelOpening() {
    ++cancellations;
    opening.reset();
    openingChat.cancel();
}

void WindowNavigation::revealSelection() {
    cancelOpening();
    chats->showingContacts = false;
    visits().clearSearch();
    detailOnly = false;
}

void WindowNavigation::showChats() {
    if (people)
        visits().record();
    else
        visits().clearSearch();
    chats->showingContacts = false;
    detailOnly = false;
}

void WindowNavigation::showContacts() {
    if (!people)
        visits().record();
    chats->showingContacts = true;
    detailOnly = false;
}

void WindowNavigation::showRequests() {
    cancelOpening();
    contacts->search = QString();
    contacts->reset();
    // If the contacts are already visible, the list only reloads when another tab is selected.
    if (people && contacts->tab == ContactsStore::Directory::received)
        contacts->startLoading({});
    contacts->tab = ContactsStore::Directory::received;
    showContacts();
}

void WindowNavigation::newChat() {
    cancelOpening();
    detailOnly = false;
    Q_EMIT newChatWanted();
}

void WindowNavigation::addContacts() {
    if (!people) {
        contacts->search = QString();
        contacts->reset();
        showContacts();
    }
    if (contacts->tab == ContactsStore::Directory::search)
        startSearch();
    else
        contacts->tab = ContactsStore::Directory::search;
}

void WindowNavigation::open(const ProfileSubject& subject) {
    cancelOpening();
    const auto person = subject.person(chats->session.account.id);
    if (!person)
        return;
    openingChat.restart([this, person = *person, userAction = UserAction()]() -> Task<> {
        try {
            const auto chat = co_await chats->session.get<NewChats>().directChat(person);
            if (!userAction.isLatest())
                co_return;
            // Select the chat first, while the contacts are still visible: the back button then returns to
            // them.
            chats->select(chat);
            revealSelection();
        } catch (const std::exception& error) {
            actionError = describe(error);
        }
    });
}

void WindowNavigation::startSearch() {
    detailOnly = false;
    Q_EMIT searchStarted();
}

void WindowNavigation::stepChat(int offset) {
    if (!people && search.value().isEmpty())
        chats->read_focus()->step(offset);
}

void WindowNavigation::nextUnreadChat() {
    if (people || !search.value().isEmpty() || chats->inbox.marks.clearingUnread())
        return;
    auto rows = chats->read_focus()->rows();
    const auto* const active = chats->active.value();
    const auto here = std::ranges::find(rows, active ? active->id() : QString(), &Chat::conversationId);
    if (here != rows.end())
        std::rotate(rows.begin(), here, rows.end());
    const auto unread = std::ranges::find_if(rows, [&](const Chat& chat) {
        return (!active || chat.conversationId != active->id()) &&
               (chat.unreadCount > 0 || chats->inbox.marks.contains(chat.conversationId));
    });
    if (unread == rows.end())
        return;
    cancelOpening();
    chats->select(*unread);
}

void WindowNavigation::revisit(ChatVisits::Direction direction) {
    cancelOpening();
    opening = scope.start([this, direction]() -> Task<> {
        if (co_await visits().move(direction))
            detailOnly = false;
    });
}

void WindowNavigation::markAllAsRead() {
    scope.start([this]() -> Task<> {
        try {
            co_await chats->session.get<ChatReadState>().markAllAsRead();
        } catch (const std::exception&) {
            actionError = tr("Couldn’t mark all chats as read.");
        }
    });
}

Task<> WindowNavigation::openAlert(Destination destination) {
    if (destination.account != chats->session.account.id)
        co_return;
    cancelOpening();
    const auto before = cancellations;
    // The request is outdated if the person has selected another chat or started a search in the meantime.
    const auto isWanted = [this, before, userAction = UserAction(), active = chats->active.value(),
                           query = visits().search.query.value(), list = people.value()] {
        return before == cancellations && userAction.isLatest() && chats->session.token() &&
               chats->active.value() == active && visits().search.query == query && people == list;
    };

    auto chat = chats->inbox.row(destination.conversation);
    if (!chat) {
        QString failure;
        QList<Chat> found;
        try {
            found = co_await lookupInboxRows(chats->session, {destination.conversation});
        } catch (const std::exception& error) {
            failure = describe(error);
        }
        if (!isWanted())
            co_return;
        // The inbox may have been loaded in the meantime.
        chat = chats->inbox.row(destination.conversation);
        if (!chat && !found.empty())
            chat = found.front();
        if (!chat && !failure.isEmpty()) {
            actionError = failure;
            co_return;
        }
    }
    const auto known = chats->retainedConversation(destination.conversation);
    if (!chat || !chat->visible() || (known && known->accessDenied)) {
        actionError = tr("The original chat is unavailable.");
        co_return;
    }

    accountOpen = false;
    Q_EMIT newChatAbandoned();
    const bool wasOpen = known && known.get() == chats->active.value();
    visits().record();
    // Open the chat at its end or at the message, not at the last scroll position.
    chats->session.get<ReadingPositions>().set(destination.conversation, std::nullopt);
    revealSelection();
    chats->select(*chat, {.remembering = false});
    joinRequestsWanted = destination.joinRequests;
    if (auto* const active = chats->active.value(); active && !destination.joinRequests)
        active->get<ChatJumps>().pendingMainJump = destination.message ? *destination.message
                                                   : wasOpen ? chat->lastMessageId.value_or(QString())
                                                             : QString();
}

#include "moc_WindowNavigation.cpp"
