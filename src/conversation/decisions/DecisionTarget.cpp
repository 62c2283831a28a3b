#include "DecisionTarget.h"

#include "Approvals.h"
#include "ChatDecisions.h"
#include "ChatHistory.h"
#include "DecisionAnswers.h"

DecisionTarget::DecisionTarget(const Shared<ChatMessage>& message, Conversation& conversation)
    : id(message->messageId)
    , card(*message->content.decision)
    , session(conversation.session)
    , pendingKey(conversation.get<ChatDecisions>().pendingKey(id)) {
    // A view may keep this object for longer than the chat exists.
    const std::weak_ptr<Conversation> weak = conversation.weak_from_this();
    busy = [weak, id = id] {
        const auto conversation = weak.lock();
        return conversation && conversation->get<ChatDecisions>().answering.value().contains(id);
    };
    current = [weak, message] {
        const auto conversation = weak.lock();
        if (!conversation || conversation->accessDenied || message->conversationId != conversation->id())
            return false;
        const auto held = conversation->history.loadedMessage(message->messageId);
        return held && (*held)->content.decision == message->content.decision;
    };
    submit = [weak, message](std::optional<DecisionReply> reply) -> Task<> {
        const auto conversation = weak.lock();
        if (!conversation)
            throw Interrupted();
        return conversation->get<ChatDecisions>().resolve(message, std::move(reply));
    };
}

std::optional<DecisionTarget> DecisionTarget::of(const ApprovalRecord& record, const Session& session) {
    const auto& decision = record.content.decision;
    if (!decision || !session.token() || !record.asks(session.account.id, *decision))
        return std::nullopt;
    auto& approvals = session.get<Approvals>();
    DecisionTarget target;
    target.id = record.id;
    target.card = *decision;
    target.session = session;
    target.revision = approvals.revision;
    target.pendingKey = DecisionAnswers::keyPrefix(session.account.id) +
                        record.conversationId.value_or(record.agentUserId) + '.' + record.id;
    target.busy = [] { return false; };
    target.current = [session, revision = target.revision] {
        return session.token() && session.get<Approvals>().revision == revision;
    };
    target.submit = [session, record, key = target.pendingKey,
                     revision = target.revision](std::optional<DecisionReply> reply) {
        return session.get<Approvals>().answer(record, key, revision, std::move(reply));
    };
    return target;
}

bool DecisionTarget::operator==(const DecisionTarget& other) const {
    const auto sessionID = [](const DecisionTarget& target) {
        return target.session ? target.session->id() : QUuid();
    };
    return id == other.id && pendingKey == other.pendingKey && revision == other.revision &&
           sessionID(*this) == sessionID(other) && card == other.card;
}

#include "moc_DecisionTarget.cpp"
