#include "ChatDeliveryQueue.h"

#include "Conversation.h"

#include <algorithm>

ChatDeliveryQueue::ChatDeliveryQueue(MacSession session, std::function<Task<>()> refreshInbox)
    : session(std::move(session))
    , refreshInbox(std::move(refreshInbox)) {}

ChatDeliveryQueue::~ChatDeliveryQueue() {
    stop();
}

void ChatDeliveryQueue::deliver(std::shared_ptr<Conversation> chat, std::optional<QString> interruptedSend) {
    const auto id = chat->id();
    const auto* const next = chat->nextOutgoing();
    if (outgoing.contains(id) || !session.token() || (next && next->error && interrupted.contains(id)))
        return;
    interrupted.erase(id);
    chat->onDeliveryConfirmed = nullptr;
    if (next)
        outgoing[id] = {.chat = chat, .task = scope.start(run(chat, std::move(interruptedSend)))};
}

Task<> ChatDeliveryQueue::run(std::shared_ptr<Conversation> chat, std::optional<QString> pending) {
    while (true) {
        if (pending)
            co_await chat->checkInterruptedSend(*pending);
        if (!session.token())
            co_return;
        const auto before = connection;
        const auto failed = co_await chat->drain();
        checkCancelled();
        if (!session.token())
            co_return;
        const auto* const next = chat->nextOutgoing();
        if (!next || !next->error)
            break;
        if (connection == before || failed != next->id()) {
            park(chat, failed);
            break;
        }
        // The connection came back while this one was failing.
        pending = next->id();
        chat->retry(*pending);
    }
    outgoing.extract(chat->id()).mapped().ended.give({});
    co_await refreshInbox();
    co_await chat->updateReceipt();
}

void ChatDeliveryQueue::park(const std::shared_ptr<Conversation>& chat,
                             const std::optional<QString>& failed) {
    const auto next = chat->nextOutgoing()->id();
    interrupted[chat->id()] = {chat, failed == next ? failed : std::nullopt};
    // The queue outlives the chats that it holds, and takes this back in `stop`.
    chat->onDeliveryConfirmed = [this, weak = std::weak_ptr(chat), next] {
        const auto chat = weak.lock();
        if (chat && (!chat->nextOutgoing() || chat->nextOutgoing()->id() != next))
            deliver(chat);
    };
}

void ChatDeliveryQueue::resume() {
    if (!session.token())
        return;
    ++connection;
    for (const auto& [id, parked] : std::exchange(interrupted, {})) {
        const auto* const next = parked.chat->nextOutgoing();
        if (next && parked.send == next->id())
            parked.chat->retry(*parked.send);
        deliver(parked.chat, parked.send);
    }
}

Task<bool> ChatDeliveryQueue::check(std::shared_ptr<Conversation> chat) {
    const auto id = chat->id();
    if (!checking.emplace(id, chat).second)
        co_return false;
    co_await chat->load({});
    const auto held = checking.find(id);
    if (held == checking.end() || held->second != chat)
        co_return false;
    checking.erase(held);
    co_return !chat->needsOutboxCheck;
}

Task<> ChatDeliveryQueue::retryAfterCheckingDelivery(std::shared_ptr<Conversation> chat, QString send) {
    const auto maySend = [&] {
        return session.token() && !chat->accessDenied && !chat->postingRestriction();
    };
    auto outbox = chat->outbox();
    const auto stopped = std::ranges::find(outbox, send, &Outgoing::id);
    if (stopped != outbox.end() && stopped->uploadCancelled == true && maySend()) {
        stopped->uploadCancelled.reset();
        stopped->error.reset();
        std::rotate(stopped, stopped + 1, outbox.end());
        chat->setOutbox(std::move(outbox));
        deliver(chat);
        co_return;
    }

    const auto* const next = chat->nextOutgoing();
    const auto interruptedBefore = chat->interruptedIDs();
    if (!next || next->id() != send || !interruptedBefore.contains(send))
        co_return;
    if (chat->needsOutboxCheck && !co_await check(chat))
        co_return;
    checkCancelled();
    const auto undelivered = chat->interruptedIDs() & interruptedBefore;
    if (undelivered.isEmpty() || chat->needsOutboxCheck || !maySend())
        co_return;
    for (const auto& id : undelivered)
        chat->retry(id);
    deliver(chat);
}

Task<> ChatDeliveryQueue::finishDelivery(QString id) const {
    if (const auto found = outgoing.find(id); found != outgoing.end()) {
        const auto ended = found->second.ended;
        co_await ended;
    }
}

std::shared_ptr<Conversation> ChatDeliveryQueue::room(const QString& id) const {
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
        parked.mapped().chat->onDeliveryConfirmed = nullptr;
    if (const auto running = outgoing.extract(id)) {
        running.mapped().task.cancel();
        running.mapped().ended.give({});
    }
}

void ChatDeliveryQueue::stop() {
    for (const auto& [id, running] : std::exchange(outgoing, {})) {
        running.task.cancel();
        running.ended.give({});
    }
    for (const auto& [id, parked] : std::exchange(interrupted, {}))
        parked.chat->onDeliveryConfirmed = nullptr;
    checking.clear();
}
