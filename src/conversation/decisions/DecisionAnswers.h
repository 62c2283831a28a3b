#pragma once

#include "ChatDecision.h"
#include "DecisionReply.h"
#include "MessageContent.h"
#include "Session.h"

#include <QProperty>
#include <QSet>

struct ChatMessage;
struct HistoryPage;

/// The service's response about a decision, with the current content of the message that asks for it.
struct DecisionResponse {
    QString messageId;
    QString conversationId;
    MessageContent content;

    /// Returns the decision. Throws if the response belongs to another request than the message.
    ChatDecision checked(const ChatMessage& message) const;
};
BOOST_DESCRIBE_STRUCT(DecisionResponse, (), (messageId, conversationId, content))

/// Sends answers to the service, and makes sure that they were saved.
class DecisionAnswers : public SessionPart {
    Q_OBJECT
public:
    /// Returns the decision from a response, or throws if it belongs to another request.
    using Check = std::function<ChatDecision(const DecisionResponse&)>;

    explicit DecisionAnswers(Session session);

    /// Returns true if an answer was sent, but it isn't known whether it was saved. This is remembered after
    /// a restart, so that no answer is sent twice. Can be used in bindings.
    bool isPending(const QString& key) const { return pending.value().contains(key); }

    /// Without a reply, only asks whether the last one was saved. Throws if no decision was made.
    Task<DecisionResponse> submitDecision(ChatDecision card, QString id, QString key,
                                          std::optional<DecisionReply> reply, Check check);

    /// The beginning of the keys that belong to an account.
    static QString keyPrefix(const QString& account) { return "ask." + account + '.'; }

private:
    void setPending(const QString& key, bool isPending);
    void resolvePending(const QString& conversation, const HistoryPage& page);

    QProperty<QSet<QString>> pending;
};
