#pragma once

#include "HistoryPage.h"

#include <QProperty>

struct Chat;

/// A question to an agent whose answer is meant for the draft of another chat.
struct AskReplyOrigin {
    /// The request id of the send.
    QString request;
    QString account;
    /// The ids of the agent as an assistant and as a user.
    QString setup;
    QString agent;
    /// The id of the agent's direct chat, which contains the question.
    QString vynChat;
    /// The id and the name of the chat for which the answer is meant.
    QString chat;
    QString name;
    /// The state of that chat's history when the question was sent. If it has changed, the answer can't be
    /// used.
    std::optional<QString> membership;
    qint64 cleared = 0;
    /// The id and the sequence number of the question's message, once it has been loaded.
    std::optional<QString> prompt;
    std::optional<qint64> sequence;

    bool operator==(const AskReplyOrigin&) const = default;
};
BOOST_DESCRIBE_STRUCT(AskReplyOrigin, (),
                      (request, account, setup, agent, vynChat, chat, name, membership, cleared, prompt,
                       sequence))

/// An agent's answer to such a question.
struct AskReply {
    AskReplyOrigin origin;
    QString message;
    QString text;

    const QString& id() const { return origin.request; }
    bool operator==(const AskReply&) const = default;
};

/// An account's questions to agents whose answers are meant for other chats. They are stored until the answer
/// has been used or dismissed, or until the question or the history of one of the two chats is deleted.
class AskReplyLinks {
public:
    explicit AskReplyLinks(QString account);
    static QString key(const QString& account) { return "askVyn.replies." + account; }

    void remember(const AskReplyOrigin& origin);
    void forget(const QString& request);

    // Updates from the histories of chats
    /// Finds the questions among a chat's messages.
    void observe(const std::vector<SharedMessage>& messages, const QString& chat);
    /// Forgets questions that are missing in a page that should contain them.
    void reconcile(const HistoryPage& page, const QString& chat, bool older);
    void removePrompt(const QString& message, const QString& chat);
    void clear(const QString& chat);

    /// Returns the answers among the messages of an agent's chat, newest first. Bindings are updated when the
    /// questions change.
    std::vector<AskReply> replies(const Chat& chat, const std::vector<SharedMessage>& messages) const;

private:
    bool concerns(const QString& chat) const;
    void eraseIf(const std::function<bool(const AskReplyOrigin&)>& isOver);
    void set(std::vector<AskReplyOrigin> origins);

    const QString account;
    QProperty<std::vector<AskReplyOrigin>> pending;
};
