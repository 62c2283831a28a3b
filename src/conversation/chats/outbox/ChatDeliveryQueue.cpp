#include "ChatDeliveryQueue.h"

#include "ChatDraft.h"
#include "ChatEvents.h"
#include "Clock.h"
#include "HistorySync.h"
#include "Inbox.h"
#include "Membership.h"
#include "MessageReceipts.h"
#include "Outbox.h"

#include <algorithm>

void ChatDeliveryQueue::submit(const std::shared_ptr<Conversation>& chat) {
    if (chat->draft.enqueue())
        deliver(chat);
}

void ChatDeliveryQueue::retrySend(const std::shared_ptr<Conversation>& chat, const QString& send) {
    scope.start(retryAfterCheckingDelivery(chat, send));
}

void ChatDeliveryQueue::discardSend(const std::shared_ptr<Conversation>& chat, const QString& send) {
    chat->outbox.discard(send);
    // The message no longer blocks the next one.
    deliver(chat);
}

void ChatDeliveryQueue::deliver(std::shared_ptr<Conversation> chat, std::optional<QString> interruptedSend) {
    const auto id = chat->id();
    const auto* const next = chat->outbox.nextOutgoing();
    if (outgoing.contains(id) || !session.token() || (next && next->error && interrupted.contains(id)))
        return;
    if (const auto parked = interrupted.extract(id))
        disconnect(parked.mapped().arrival);
    if (next)
        outgoing[id] = {.chat = chat, .task = scope.start(run(chat, std::move(interruptedSend)))};
}

Task<> ChatDeliveryQueue::run(std::shared_ptr<Conversation> chat, std::optional<QString> pending) {
    while (true) {
        if (pending)
            co_await chat->outbox.checkInterruptedSend(*pending);
        if (!session.token())
            co_return;
        const auto before = connection;
        chat->receipts.reloads.expect();
        const auto failed = co_await chat->outbox.drain();
        checkCancelled();
        if (!session.token())
            co_return;
        const auto* const next = chat->outbox.nextOutgoing();
        if (!next || !next->error)
            break;
        if (connection == before || failed != next->id()) {
            waitForRetry(chat, failed);
            break;
        }
        // The connection has returned during this attempt, so try again immediately.
        pending = next->id();
        chat->outbox.retry(*pending);
    }
    outgoing.extract(chat->id()).mapped().ended.resolve({});
    auto& inbox = session.get<Inbox>();
    inbox.reloads.expect();
    // If the chat is visible, its view requests both as soon as it shows the message. Give it time to do so,
    // to avoid requesting them twice.
    const auto& readers = chat->historySync.readers;
    if (!std::ranges::all_of(readers, [](const auto& reader) { return reader.expired(); }))
        co_await sleepFor(100ms);
    co_await inbox.reloads.catchUp();
    co_await chat->receipts.reloads.catchUp();
}

void ChatDeliveryQueue::waitForRetry(const std::shared_ptr<Conversation>& chat,
                                     const std::optional<QString>& failed) {
    const auto next = chat->outbox.nextOutgoing()->id();
    const auto arrival =
        connect(&chat->outbox, &Outbox::arrived, this, [this, conversation = chat.get(), next] {
            const auto* const first = conversation->outbox.nextOutgoing();
            if (!first || first->id() != next)
                deliver(conversation->shared_from_this());
        });
    interrupted[chat->id()] = {chat, failed == next ? failed : std::nullopt, arrival};
    if (!retry.isRunning())
        retry = scope.start(tryAgainLater());
}

/// If the service fails while the realtime channel stays connected, no event reports its recovery. So try
/// again regularly.
Task<> ChatDeliveryQueue::tryAgainLater() {
    while (!interrupted.empty()) {
        co_await sleepFor(30s);
        if (session.get<ChatEvents>().isOpen())
            resume();
    }
}

void ChatDeliveryQueue::resume() {
    if (!session.token())
        return;
    ++connection;
    for (const auto& [id, parked] : std::exchange(interrupted, {})) {
        disconnect(parked.arrival);
        const auto* const next = parked.chat->outbox.nextOutgoing();
        if (next && parked.send == next->id())
            parked.chat->outbox.retry(*parked.send);
        deliver(parked.chat, parked.send);
    }
}

Task<bool> ChatDeliveryQueue::check(std::shared_ptr<Conversation> chat) {
    const auto id = chat->id();
    if (!checking.emplace(id, chat).second)
        co_return false;
    co_await chat->historySync.load({});
    const auto held = checking.find(id);
    if (held == checking.end() || held->second != chat)
        co_return false;
    checking.erase(held);
    co_return !chat->outbox.needsCheck;
}

void ChatDeliveryQueue::sendLeftovers(const std::shared_ptr<Conversation>& chat) {
    sendAgain(chat, chat->outbox.interruptedIDs());
}

void ChatDeliveryQueue::sendAgain(const std::shared_ptr<Conversation>& chat, const QSet<QString>& sends) {
    if (sends.isEmpty() || !maySend(*chat))
        return;
    for (const auto& send : sends)
        chat->outbox.retry(send);
    deliver(chat);
}

bool ChatDeliveryQueue::maySend(const Conversation& chat) const {
    return session.token() && !chat.accessDenied && !chat.membership.postingRestriction();
}

Task<> ChatDeliveryQueue::retryAfterCheckingDelivery(std::shared_ptr<Conversation> chat, QString send) {
    auto outbox = chat->outbox.sends();
    const auto stopped = std::ranges::find(outbox, send, &Outgoing::id);
    if (stopped != outbox.end() && stopped->uploadCancelled == true && maySend(*chat)) {
        stopped->uploadCancelled.reset();
        stopped->error.reset();
        std::rotate(stopped, stopped + 1, outbox.end());
        chat->outbox.set(std::move(outbox));
        deliver(chat);
        co_return;
    }

    const auto* const next = chat->outbox.nextOutgoing();
    const auto interruptedBefore = chat->outbox.interruptedIDs();
    if (!next || next->id() != send || !interruptedBefore.contains(send))
        co_return;
    if (chat->outbox.needsCheck && !co_await check(chat))
        co_return;
    checkCancelled();
    if (!chat->outbox.needsCheck)
        sendAgain(chat, chat->outbox.interruptedIDs() & interruptedBefore);
}

Task<> ChatDeliveryQueue::finishDelivery(QString id) const {
    if (const auto found = outgoing.find(id); found != outgoing.end()) {
        const auto ended = found->second.ended;
        co_await ended;
    }
}

std::shared_ptr<Conversation> ChatDeliveryQueue::conversation(const QString& id) const {
    if (const auto found = outgoing.find(id); found != outgoing.end())
        return found->second.chat;
    if (const auto found = interrupted.find(id); found != interrupted.end())
        return found->second.chat;
    const auto found = checking.find(id);
    return found == checking.end() ? nullptr : found->second;
}

void ChatDeliveryQueue::cancel(const QString& id) {
    checking.erase(id);
    if (const auto parked = interrupted.extract(id))
        disconnect(parked.mapped().arrival);
    if (const auto running = outgoing.extract(id)) {
        running.mapped().task.cancel();
        running.mapped().ended.resolve({});
    }
}

void ChatDeliveryQueue::end() {
    for (const auto& [id, running] : std::exchange(outgoing, {})) {
        running.task.cancel();
        running.ended.resolve({});
    }
    interrupted.clear();
    checking.clear();
    SessionPart::end();
}
