#include "ChatChanges.h"
#include "ChatInfoModel.h"
#include "Clipboard.h"
#include "ContactChange.h"
#include "GroupExit.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "Membership.h"
#include "UserInput.h"

#include <QPointer>

// The actions of the chat info. They continue if the pane is closed.

void ChatInfoModel::change(std::function<Task<>()> work) {
    if (working)
        return;
    working = true;
    conversation->get<ChatChanges>().begin(std::move(work), [panel = QPointer(this)] {
        if (panel)
            panel->working = false;
    });
}

std::function<void()> ChatInfoModel::closing() {
    return [panel = QPointer(this)] {
        if (panel)
            Q_EMIT panel->done();
    };
}

void ChatInfoModel::copyChatId() const {
    Clipboard().copy(conversation->id());
}

void ChatInfoModel::mute() {
    change([&inbox = store->inbox, chat = conversation->chat.value()] { return inbox.mute(chat); });
}

void ChatInfoModel::pin() {
    change([&inbox = store->inbox, chat = conversation->chat.value()] { return inbox.changePin(chat); });
}

void ChatInfoModel::sendReceipts(bool on) {
    change([&membership = conversation->membership, on, account = conversation->accountID()]() -> Task<> {
        // The pane reloads when its window becomes active. A click that activates the window may arrive
        // before the setting is known.
        const auto& details = membership.details.value();
        const auto* const own = details ? details->member(account) : nullptr;
        if (!own || !own->sendReadReceipts)
            co_await membership.loadDetails(false);
        co_await membership.setReadReceipts(on);
    });
}

void ChatInfoModel::prepareClear() {
    change(
        [panel = QPointer(this), &sync = conversation->historySync, userAction = UserAction()]() -> Task<> {
            const auto clear = co_await sync.prepareClear();
            if (!panel || !userAction.isLatest())
                co_return;
            panel->prepared = clear;
            Q_EMIT panel->clearPrepared();
        });
}

void ChatInfoModel::clear() {
    if (!prepared)
        return;
    change([&chats = *store.value(), &chat = *conversation.value(), clear = *prepared,
            close = closing()]() -> Task<> {
        co_await chat.historySync.clearHistory(clear);
        chats.historyCleared(chat);
        close();
        co_await chats.inbox.load({});
        co_await chat.historySync.load({});
    });
}

void ChatInfoModel::block(const QString& id, bool blocking) {
    const auto known = peer();
    if (!known || known->id != id || !conversation->session.token())
        return;
    const auto action = blocking ? ContactAction::block : ContactAction::unblock;
    change([session = conversation->session, &inbox = store->inbox, action, person = *known,
            close = closing()]() -> Task<> {
        co_await changeContact(session, action, person);
        close();
        co_await inbox.load({});
    });
}

void ChatInfoModel::manage(const GroupMemberChange& wanted) {
    change([&changes = conversation->get<ChatChanges>(), action = wanted.action] {
        return changes.manage(action);
    });
}

void ChatInfoModel::exit(bool disbands) {
    const auto way = disbands ? GroupExit::disband : GroupExit::leave;
    change([&chats = *store.value(), chat = conversation->shared_from_this(), way,
            close = closing()]() -> Task<> {
        co_await chats.exitGroup(chat, way);
        close();
    });
}
