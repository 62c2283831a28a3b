#pragma once

#include "HistoryPage.h"

#include <QProperty>

struct Chat;

/// A question to an agent whose answer is meant for the draft of another chat.
struct AskReplyOrigin {
    /// The request id of the send.
    QString request;
    QString account;
    /// The agent, as an assistant and as a user.
    QString setup;
    QString agent;
    /// The agent's direct chat, which got the question.
    QString vynChat;
    /// The chat that the answer is for, and its name.
    QString chat;
    QString name;
    /// How far that chat's history went as the question was sent.
    std::optional<QString> membership;
    qint64 cleared = 0;
    /// The question's message, once it has been seen.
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

/// The questions of an account that wait for their answers, kept over a restart. One goes when its answer was
/// used or dismissed, and when the question or the history of either chat is gone.
class AskReplyLinks {
public:
    explicit AskReplyLinks(QString account);
    static QString key(const QString& account) { return "askVyn.replies." + account; }

    void remember(const AskReplyOrigin& origin);
    void forget(const QString& request);

    // What the chats' histories tell
    /// Finds the questions among a chat's messages.
    void observe(const std::vector<SharedMessage>& messages, const QString& chat);
    /// Forgets the questions that a page should hold and doesn't.
    void reconcile(const HistoryPage& page, const QString& chat, bool older);
    void removePrompt(const QString& message, const QString& chat);
    void clear(const QString& chat);

    /// The answers among the messages of an agent's chat, the newest first. Bindings follow the questions.
    std::vector<AskReply> replies(const Chat& chat, const std::vector<SharedMessage>& messages) const;

private:
    bool concerns(const QString& chat) const;
    void eraseIf(const std::function<bool(const AskReplyOrigin&)>& isOver);
    void set(std::vector<AskReplyOrigin> origins);

    const QString account;
    QProperty<std::vector<AskReplyOrigin>> pending;
};
