#include "ChatDecisions.h"

#include "ChatHistory.h"
#include "DecisionAnswers.h"
#include "HistorySync.h"

#include <QScopeGuard>

QString ChatDecisions::pendingKey(const QString& message) const {
    return DecisionAnswers::keyPrefix(conversation.accountID()) + conversation.id() + '.' + message;
}

bool ChatDecisions::isOpen(const ChatMessage& message) const {
    const auto held = conversation.history.loadedMessage(message.messageId);
    return message.conversationId == conversation.id() && held &&
           (*held)->content.decision == message.content.decision && message.content.decision &&
           !message.content.decision->result();
}

Task<> ChatDecisions::resolve(Shared<ChatMessage> message, std::optional<DecisionReply> reply) {
    const auto id = message->messageId;
    if (!isOpen(message) || answering.value().contains(id))
        co_return;
    answering = answering.value() + QSet{id};
    const auto done = qScopeGuard([this, id] { answering = answering.value() - QSet{id}; });

    auto& answers = conversation.session.get<DecisionAnswers>();
    const auto response = co_await answers.submitDecision(
        *message->content.decision, id, pendingKey(id), std::move(reply),
        [message](const DecisionResponse& response) { return response.checked(message); });
    const auto held = conversation.history.loadedMessage(id);
    if (held && (*held)->content.decision && !(*held)->content.decision->result()) {
        ChatMessage decided = **held;
        decided.content = response.content;
        conversation.history.replace(decided);
    }
    co_await conversation.historySync.load({});
}

#include "moc_ChatDecisions.cpp"
