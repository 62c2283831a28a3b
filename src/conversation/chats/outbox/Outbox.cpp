#include "Outbox.h"

#include "ChatHistoryNotifier.h"
#include "HistorySync.h"
#include "KeyValueStore.h"
#include "SharedPart.h"

#include <algorithm>

// This file manages the queue, and compares it with the history. OutboxDelivery.cpp sends the messages.

Outbox::Outbox(Conversation& conversation)
    : ChatPart(conversation) {
    restore();
    connect(&conversation.history, &ChatHistory::changed, this, [this] {
        const auto& messages = this->conversation.history.loaded().messages;
        if (messages.empty()) {
            confirmed = ConfirmedSends();
        } else if (!sends().empty()) {
            auto arrived = confirmed.value();
            arrived.record(messages, this->conversation.accountID(), sends());
            confirmed = arrived;
        }
    });
    connect(&conversation, &Conversation::historyReset, this, [this] { confirmed = ConfirmedSends(); });
    connect(&conversation.historySync, &HistorySync::pageMerged, this,
            [this](const HistoryPage&, bool older) {
                reconcile();
                if (!older && needsCheck) {
                    needsCheck = false;
                    Q_EMIT checked();
                }
            });
}

QString Outbox::key(const QString& account, const QString& chat) {
    return "draft." + account + '.' + chat + ".outbox";
}

std::vector<Outgoing> Outbox::stored(const QString& account, const QString& chat, QJsonArray& unreadable) {
    std::vector<Outgoing> sends;
    for (const auto& item :
         KeyValueStore::standard().value<QJsonArray>(key(account, chat)).value_or(QJsonArray())) {
        try {
            sends.push_back(fromJson<Outgoing>(item));
        } catch (const JsonFailure&) {
            unreadable.append(item);
        }
    }
    return sends;
}

void Outbox::restore() {
    auto sends = stored(conversation.accountID(), conversation.id(), unreadable);
    for (auto& send : sends) {
        if (!send.accepted && !send.error) {
            send.error = tr("Send interrupted. Check delivery before retrying.");
            send.retryable = true;
        }
    }
    needsCheck = !sends.empty();
    queued = std::move(sends);
}

void Outbox::set(std::vector<Outgoing> changed) {
    queued = std::move(changed);
    auto stored = unreadable;
    for (const auto& send : sends())
        if (!send.accepted)
            stored.append(toJson(send));
    const auto place = key(conversation.accountID(), conversation.id());
    if (stored.isEmpty())
        KeyValueStore::standard().remove(place);
    else
        KeyValueStore::standard().setValue(place, stored);
}

void Outbox::add(std::vector<Outgoing> added) {
    edit([&](std::vector<Outgoing>& sends) { std::ranges::move(added, std::back_inserter(sends)); });
}

void Outbox::take(const QString& send) {
    edit([&](std::vector<Outgoing>& sends) {
        std::erase_if(sends, [&](const Outgoing& item) { return item.id() == send; });
    });
}

void Outbox::discard(const QString& send) {
    const auto* const failed = find(send);
    if (!failed || !failed->error)
        return;
    failed->cleanUp();
    take(send);
    Q_EMIT conversation.session.get<ChatHistoryNotifier>().sendDiscarded(send);
}

const Outgoing* Outbox::find(const QString& send) const {
    const auto found = std::ranges::find(sends(), send, &Outgoing::id);
    return found == sends().end() ? nullptr : &*found;
}

bool Outbox::change(const QString& send, const std::function<void(Outgoing&)>& change) {
    auto changed = sends();
    const auto found = std::ranges::find(changed, send, &Outgoing::id);
    if (found == changed.end())
        return false;
    change(*found);
    set(std::move(changed));
    return true;
}

const Outgoing* Outbox::failedSend() const {
    const auto failed =
        std::ranges::find_if(sends(), [](const Outgoing& send) { return !send.accepted && send.error; });
    return failed == sends().end() ? nullptr : &*failed;
}

const Outgoing* Outbox::nextOutgoing() const {
    const auto next = std::ranges::find_if(
        sends(), [](const Outgoing& send) { return !send.accepted && (!send.error || send.retryable); });
    return next == sends().end() ? nullptr : &*next;
}

QSet<QString> Outbox::interruptedIDs() const {
    QSet<QString> ids;
    for (const auto& send : sends())
        if (!send.accepted && send.error && send.retryable && send.uploadCancelled != true)
            ids.insert(send.id());
    return ids;
}

void Outbox::retry(const QString& send) {
    change(send, [](Outgoing& send) {
        if (send.error && send.retryable) {
            send.error.reset();
            send.retryable = false;
        }
    });
}

void Outbox::accept(const QString& send) {
    const auto* const known = find(send);
    if (!known)
        return;
    const auto files = *known;
    change(send, [](Outgoing& send) { send.accepted = true; });
    files.cleanUp();
}

bool Outbox::shows(const std::vector<SharedMessage>& messages, const Outgoing& send) const {
    return std::ranges::any_of(messages, [&](const SharedMessage& message) {
        const auto id = message->sendID();
        return id && send.isSentAs(*id) && message->isOwn(conversation.accountID()) &&
               message->conversationId == conversation.id();
    });
}

bool Outbox::isShown(const Outgoing& send) const {
    return shows(conversation.history.loaded().messages, send);
}

/// Removes the messages that appear in the history, so that none is sent twice.
void Outbox::reconcile() {
    auto waiting = sends();
    const auto shown =
        std::ranges::stable_partition(waiting, [this](const Outgoing& send) { return !isShown(send); });
    if (shown.empty())
        return;
    for (const auto& send : shown)
        send.cleanUp();
    waiting.erase(shown.begin(), shown.end());
    set(std::move(waiting));
    Q_EMIT arrived();
}

#include "moc_Outbox.cpp"
