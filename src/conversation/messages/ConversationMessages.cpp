#include "APIRequest.h"
#include "AskReplyLinks.h"
#include "Conversation.h"
#include "HistoryPassage.h"
#include "NetworkError.h"
#include "VynReplyRetries.h"

#include <QScopeGuard>
#include <algorithm>

// Changes of one message, brought to every place that holds a copy of it.

void Conversation::supersede(const QString& id, const HistorySync::Change& change) {
    quoteRequests.erase(id);
    historySync.messageRequests.erase(id);
    historySync.interruptedMessages.remove(id);
    if (loading)
        historySync.changesDuringLoad[id] = change;
    if (historySync.liveChangesDuringReview)
        historySync.liveChangesDuringReview->insert(id);
}

void Conversation::receiveRecall(const ChatMessage& message) {
    if (!message.recalled() || message.conversationId != id())
        return;
    supersede(message.messageId, {.recalled = message});
    replace(message);
}

void Conversation::remove(const QString& id) {
    pinRevision = pinRevision + 1;
    supersede(id, {});
    session.vynRetries->removeMessage(id, this->id());
    if (auto* const links = session.replyLinks())
        links->removePrompt(id, this->id());
    const bool wasLoaded = history().message(id);
    if (!wasLoaded)
        invalidateCachedMessage(id, false);
    for (const auto& passage : openPassages())
        passage->remove(id);
    if (wasLoaded || history().callSources.contains(id))
        editHistory([&](History& history) {
            std::erase_if(history.messages,
                          [&](const SharedMessage& message) { return message->messageId == id; });
            history.callSources.erase(id);
        });
    auto quotes = quoted.value();
    quotes.erase(id);
    quoted = quotes;
    if (wasLoaded)
        saveRecent();
    if (saved().parentId == id)
        chooseQuote(nullptr);
}

void Conversation::replace(const ChatMessage& update) {
    const auto changed = update.messageId;
    if (update.conversationId != id())
        return;
    const ChatMessage message = keepingAnswer(original(changed).value_or(update), update);
    if (message.recalled()) {
        pinRevision = pinRevision + 1;
        session.vynRetries->removeMessage(changed, id());
        if (auto* const links = session.replyLinks())
            links->removePrompt(changed, id());
    }
    if (!message.visible()) {
        remove(changed);
        return;
    }
    for (const auto& passage : openPassages())
        passage->replace(message);

    if (const auto* const held = history().message(changed)) {
        if (*held == message)
            return;
        editHistory([&](History& history) {
            const auto place = std::ranges::find(
                history.messages, changed, [](const SharedMessage& message) { return message->messageId; });
            *place = message;
        });
        saveRecent();
    } else if (message.recalled()) {
        invalidateCachedMessage(changed, false);
    }
    if (quoted.value().contains(changed)) {
        auto quotes = quoted.value();
        quotes.insert_or_assign(changed, message);
        quoted = quotes;
    }
    if (history().callSources.contains(changed))
        editHistory([&](History& history) { history.callSources.insert_or_assign(changed, message); });
    if (message.recalled() && saved().parentId == changed)
        chooseQuote(nullptr);
}

Task<> Conversation::refreshMessage(QString id) {
    historySync.interruptedMessages.remove(id);
    for (const auto& passage : openPassages())
        passage->noteChange(id);
    if (accessDenied)
        co_return;
    if (loading) {
        retryMessage(id);
        co_return;
    }
    const auto known = original(id);
    if (!known)
        co_return;
    if (historySync.liveChangesDuringReview)
        historySync.liveChangesDuringReview->insert(id);

    const auto token = QUuid::createUuid();
    historySync.messageRequests[id] = token;
    const auto isCurrent = [this, id, token] {
        const auto request = historySync.messageRequests.find(id);
        return request != historySync.messageRequests.end() && request->second == token;
    };
    const auto done = qScopeGuard([&] {
        if (isCurrent())
            historySync.messageRequests.erase(id);
    });
    try {
        const auto fetched =
            co_await session.read<ChatMessage>(APIRequest("/messages/" + pathSegment(id), HTTPMethod::get));
        if (!isCurrent() || fetched.messageId != id || fetched.conversationId != this->id() ||
            !session.token())
            co_return;
        const auto present = original(id);
        if (present == known)
            replace(fetched);
        else if (present && **present != fetched)
            retryMessage(id); // It changed here meanwhile: only another look tells which version is newer.
    } catch (const std::exception& error) {
        if (!isCurrent() || !session.token())
            co_return;
        if (NetworkError::is(error, NetworkError::Kind::unavailable))
            remove(id);
        else if (retryableDelivery(error))
            retryMessage(id);
    }
}

void Conversation::retryMessage(const QString& id) {
    historySync.messageRequests.erase(id);
    historySync.interruptedMessages.insert(id);
    if (historySync.refreshInterrupted)
        historySync.refreshInterrupted();
}

std::vector<std::shared_ptr<HistoryPassage>> Conversation::openPassages() const {
    std::vector<std::shared_ptr<HistoryPassage>> open;
    for (const auto& passage : passages)
        if (auto held = passage.lock())
            open.push_back(std::move(held));
    return open;
}
