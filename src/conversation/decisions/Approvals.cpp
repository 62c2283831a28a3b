#include "Approvals.h"

#include "ChatEvents.h"
#include "DecisionAnswers.h"
#include "NetworkError.h"

Approvals::Approvals(Session session)
    : SessionPart(std::move(session)) {
    connect(&this->session.get<ChatEvents>(), &ChatEvents::received, this, [this](const ChatEvent& event) {
        if (ApprovalRecord::mayChange(event))
            revision = revision + 1;
    });
}

ChatDecision Approvals::checked(const ApprovalRecord& record, const DecisionResponse& response) const {
    const auto& decision = response.content.decision;
    if (response.messageId != record.id ||
        response.conversationId != record.conversationId.value_or(response.conversationId) || !decision ||
        !record.asks(session.account.id, *decision))
        throw NetworkError(NetworkError::Kind::invalidResponse);
    return *decision;
}

Task<> Approvals::answer(ApprovalRecord record, QString key, int revision,
                         std::optional<DecisionReply> reply) {
    const auto isCurrent = [&] { return session.token() && this->revision == revision; };
    const auto& decision = record.content.decision;
    if (!isCurrent() || !record.canAnswer || !decision || decision->result())
        throw NetworkError(NetworkError::Kind::unavailable);
    auto& answers = session.get<DecisionAnswers>();
    co_await answers.submitDecision(
        *decision, record.id, std::move(key), std::move(reply),
        [this, record](const DecisionResponse& response) { return checked(record, response); });
    // Don't wait for the realtime channel to report the change, because it may be disconnected.
    if (isCurrent())
        Q_EMIT session.get<ChatEvents>().received(ChatEvent("agent.ask.updated"));
}

#include "moc_Approvals.cpp"
