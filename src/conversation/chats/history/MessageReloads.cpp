#include "MessageReloads.h"

#include "APIRequest.h"
#include "ChatHistory.h"
#include "HistoryPassage.h"
#include "LostReply.h"
#include "NetworkError.h"
#include "StoredHistory.h"

#include <QScopeGuard>

MessageReloads::MessageReloads(Conversation& conversation)
    : ChatPart(conversation) {
    // The local version is newer than the response.
    connect(&conversation.history, &ChatHistory::overtaken, this, [this](const QString& id) {
        requests.erase(id);
        interruptedMessages.remove(id);
    });
    connect(&conversation, &Conversation::historyReset, this, [this](Conversation::Reset reason) {
        requests.clear();
        if (reason == Conversation::Reset::rejoined || reason == Conversation::Reset::lost)
            interruptedMessages.clear();
    });
}

QSet<QString> MessageReloads::running() const {
    QSet<QString> messages;
    for (const auto& [id, request] : requests)
        messages.insert(id);
    return messages;
}

Task<> MessageReloads::reload(QString id) {
    auto& history = conversation.history;
    interruptedMessages.remove(id);
    for (const auto& passage : history.openPassages())
        passage->noteChange(id);
    if (conversation.accessDenied)
        co_return;
    if (paused) {
        retry(id);
        co_return;
    }
    if (!history.original(id))
        co_return;
    Q_EMIT began(id);
    co_await reloads.try_emplace(id, [this, id] { return read(id); }).first->second.now();
    if (const auto ended = reloads.find(id); ended != reloads.end() && !ended->second.isReading())
        reloads.erase(ended);
}

Task<> MessageReloads::read(QString id) {
    auto& history = conversation.history;
    const auto known = history.original(id);
    if (!known)
        co_return;
    const auto token = QUuid::createUuid();
    requests[id] = token;
    const auto isCurrent = [this, id, token] {
        const auto request = requests.find(id);
        return request != requests.end() && request->second == token;
    };
    const auto done = qScopeGuard([&] {
        if (isCurrent())
            requests.erase(id);
    });
    try {
        const auto fetched = co_await conversation.session.read<ChatMessage>(
            APIRequest("/messages/" + pathSegment(id), HTTPMethod::get));
        if (!isCurrent() || fetched.messageId != id || fetched.conversationId != conversation.id() ||
            !conversation.session.token())
            co_return;
        const auto present = history.original(id);
        if (present == known)
            history.replace(fetched);
        else if (present && **present != fetched)
            retry(id); // The local copy has changed, too. Load again to find out which one is newer.
    } catch (const std::exception& error) {
        if (!isCurrent() || !conversation.session.token())
            co_return;
        if (NetworkError::is(error, NetworkError::Kind::unavailable))
            history.remove(id);
        else if (isOutage(error))
            retry(id);
    }
}

void MessageReloads::messageEdited(const QString& id) {
    if (!conversation.history.loaded().message(id))
        conversation.get<StoredHistory>().forget(id, true);
    scope.start(reload(id));
}

void MessageReloads::retry(const QString& id) {
    requests.erase(id);
    interruptedMessages.insert(id);
    Q_EMIT conversation.interrupted();
}

#include "moc_MessageReloads.cpp"
