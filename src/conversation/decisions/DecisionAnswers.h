#pragma once

#include "ChatDecision.h"
#include "DecisionReply.h"
#include "MessageContent.h"
#include "Session.h"

#include <QProperty>
#include <QSet>

struct ChatMessage;
struct HistoryPage;

/// What the service says of a decision: as it is now, in the message that asks for it.
struct DecisionResponse {
    QString messageId;
    QString conversationId;
    MessageContent content;

    /// Throws when it tells of something else than this message asks.
    ChatDecision checked(const ChatMessage& message) const;
};
BOOST_DESCRIBE_STRUCT(DecisionResponse, (), (messageId, conversationId, content))

/// Brings answers to the service, and makes sure that they were saved.
class DecisionAnswers : public SessionPart {
    Q_OBJECT
public:
    /// Gives the decision that a response tells of; throws when it is another one.
    using Check = std::function<ChatDecision(const DecisionResponse&)>;

    explicit DecisionAnswers(Session session);

    /// An answer has left, and nobody knows yet whether it was saved. That outlives the program: the same
    /// answer is never sent twice. In a binding the result follows.
    bool isPending(const QString& key) const { return pending.value().contains(key); }

    /// Without a reply it only asks whether the last one was saved. Throws when nothing is decided.
    Task<DecisionResponse> submitDecision(ChatDecision card, QString id, QString key,
                                          std::optional<DecisionReply> reply, Check check);

    /// Of what is kept for that account.
    static QString keyPrefix(const QString& account) { return "ask." + account + '.'; }

private:
    void setPending(const QString& key, bool isPending);
    void settle(const QString& room, const HistoryPage& page);

    QProperty<QSet<QString>> pending;
};
