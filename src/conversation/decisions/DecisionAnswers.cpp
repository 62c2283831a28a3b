#include "DecisionAnswers.h"

#include "APIRequest.h"
#include "ChatHistoryNotifier.h"
#include "ChatMessage.h"
#include "KeyValueStore.h"
#include "NetworkError.h"
#include "SettledApprovals.h"

ChatDecision DecisionResponse::checked(const ChatMessage& message) const {
    const auto& asked = message.content.decision;
    const auto& now = content.decision;
    if (messageId != message.messageId || conversationId != message.conversationId || !asked || !now ||
        now->askId != asked->askId || now->version != asked->version || now->kind != asked->kind)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    return *now;
}

DecisionAnswers::DecisionAnswers(Session session)
    : SessionPart(std::move(session)) {
    const auto keys = KeyValueStore::standard().keys(keyPrefix(this->session.account.id));
    pending = QSet<QString>(keys.begin(), keys.end());
    connect(
        &this->session.get<ChatHistoryNotifier>(), &ChatHistoryNotifier::pageReceived, this,
        [this](const QString& conversation, const HistoryPage& page) { resolvePending(conversation, page); });
}

/// If the loaded messages already contain a decision, its answer needs no further check, even if it was given
/// on another device.
void DecisionAnswers::resolvePending(const QString& conversation, const HistoryPage& page) {
    const auto prefix = keyPrefix(session.account.id) + conversation + '.';
    for (const auto& message : page.messages) {
        const auto& decision = message->content.decision;
        const auto key = prefix + message->messageId;
        if (message->conversationId == conversation && decision && decision->result() && isPending(key))
            setPending(key, false);
    }
}

void DecisionAnswers::setPending(const QString& key, bool isPending) {
    auto keys = pending.value();
    if (isPending) {
        KeyValueStore::standard().setValue(key, true);
        keys.insert(key);
    } else {
        KeyValueStore::standard().remove(key);
        keys.remove(key);
    }
    pending = keys;
}

Task<DecisionResponse> DecisionAnswers::submitDecision(ChatDecision card, QString id, QString key,
                                                       std::optional<DecisionReply> reply, Check check) {
    std::exception_ptr failure;
    if (reply && !isPending(key)) {
        const auto request = card.request(*reply, id, session.account.id);
        setPending(key, true);
        try {
            const auto response = co_await session.read<DecisionResponse>(request);
            if (check(response).result()) {
                setPending(key, false);
                session.get<SettledApprovals>().add(id);
                co_return response;
            }
        } catch (const std::exception&) {
            failure = std::current_exception();
        }
    }

    // The answer may have been saved despite the error.
    const auto now = co_await session.read<std::optional<DecisionResponse>>(
        APIRequest("/messages/" + pathSegment(id) + "/ask", HTTPMethod::get));
    if (!now)
        throw NetworkError(NetworkError::Kind::invalidResponse);
    const auto decision = check(*now);
    setPending(key, false);
    if (decision.result()) {
        session.get<SettledApprovals>().add(id);
        co_return *now;
    }
    if (failure)
        std::rethrow_exception(failure);
    throw NetworkError::serverError(tr("No answer was saved. You can try again."));
}

#include "moc_DecisionAnswers.cpp"
