#include "APIRequest.h"
#include "HistoryPassage.h"
#include "HistorySync.h"
#include "LostReply.h"
#include "NetworkError.h"

#include <QScopeGuard>

// Updates single messages that have changed on the service.

void HistorySync::noteLocalChange(const QString& id, const ChatMessage* recalled) {
    messageRequests.erase(id);
    interruptedMessages.remove(id);
    if (loading)
        changesDuringLoad[id] = recalled ? std::optional(*recalled) : std::nullopt;
    review.noteChange(id);
}

Task<> HistorySync::refreshMessage(QString id) {
    auto& history = room.history;
    interruptedMessages.remove(id);
    for (const auto& passage : history.openPassages())
        passage->noteChange(id);
    if (room.accessDenied)
        co_return;
    if (loading) {
        retryMessage(id);
        co_return;
    }
    if (!history.original(id))
        co_return;
    review.noteChange(id);
    co_await messageReloads.try_emplace(id, [this, id] { return readMessage(id); }).first->second.now();
    if (const auto reload = messageReloads.find(id);
        reload != messageReloads.end() && !reload->second.isReading())
        messageReloads.erase(reload);
}

Task<> HistorySync::readMessage(QString id) {
    auto& history = room.history;
    const auto known = history.original(id);
    if (!known)
        co_return;
    const auto token = QUuid::createUuid();
    messageRequests[id] = token;
    const auto isCurrent = [this, id, token] {
        const auto request = messageRequests.find(id);
        return request != messageRequests.end() && request->second == token;
    };
    const auto done = qScopeGuard([&] {
        if (isCurrent())
            messageRequests.erase(id);
    });
    try {
        const auto fetched = co_await room.session.read<ChatMessage>(
            APIRequest("/messages/" + pathSegment(id), HTTPMethod::get));
        if (!isCurrent() || fetched.messageId != id || fetched.conversationId != room.id() ||
            !room.session.token())
            co_return;
        const auto present = history.original(id);
        if (present == known)
            history.replace(fetched);
        else if (present && **present != fetched)
            retryMessage(id); // The local copy has changed, too. Load again to find out which one is newer.
    } catch (const std::exception& error) {
        if (!isCurrent() || !room.session.token())
            co_return;
        if (NetworkError::is(error, NetworkError::Kind::unavailable))
            history.remove(id);
        else if (isOutage(error))
            retryMessage(id);
    }
}

void HistorySync::messageEdited(const QString& id) {
    if (!room.history.loaded().message(id))
        forgetCached(id, true);
    scope.start(refreshMessage(id));
}

void HistorySync::retryMessage(const QString& id) {
    messageRequests.erase(id);
    interruptedMessages.insert(id);
    askForRecovery();
}
