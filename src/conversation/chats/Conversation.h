#pragma once

#include "Belongings.h"
#include "Chat.h"
#include "Observed.h"
#include "Session.h"

class ChatDraft;
class ChatHistory;
class HistorySync;
class Membership;
class MessageReceipts;
class Outbox;
class Quotes;
class Typing;

/// One chat. Every screen of it, the delivery and the realtime events read and change this one object; it
/// stays as long as somebody holds it, a task that works for it included.
class Conversation : public QObject, public std::enable_shared_from_this<Conversation> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The chat store makes it.")

    /// The user can no longer read this chat.
    OBSERVED(bool, accessDenied)

private:
    Belongings parts;

public:
    /// Why the history is not what it was.
    enum class Reset {
        /// The user has cleared it.
        cleared,
        /// They had done so before, which only a page told now: what belongs to its newer messages stays.
        shortened,
        /// The user has left the chat and come back: another history.
        rejoined,
        /// The user can no longer read it.
        lost
    };

    Conversation(Chat chat, Session session);
    ~Conversation() override;

    const Session session;
    ObservedValue<Chat> chat;
    /// Counts the resets of the history.
    ObservedValue<int> revision;

    // What showing and sending a message takes. Each uses those before it, and tells those after it by
    // signals.
    ChatHistory& history;
    HistorySync& historySync;
    Quotes& quotes;
    Membership& membership;
    Typing& typing;
    Outbox& outbox;
    MessageReceipts& receipts;
    ChatDraft& draft;

    const QString& id() const { return chat.value().conversationId; }
    const QString& accountID() const { return session.account.id; }
    bool isDirect() const { return chat.value().type == u"direct"; }

    /// What a feature keeps for the chat: see `ChatPart`.
    template <class T>
    T& get() {
        return parts.get<T>(*this);
    }
    /// Asks the service. An answer, or a refusal, that comes after the history was reset reaches nobody:
    /// whoever asked gets `Interrupted`.
    template <class T>
    Task<T> read(Endpoint request);

    /// All that is kept of the history goes, before the new one stands in its place.
    void reset(Reset reason);
    /// Somebody follows a link in a message.
    Q_INVOKABLE void openLink(const QUrl& link) const;

Q_SIGNALS:
    void historyReset(Conversation::Reset reason);

private:
    void checkSame(int revision) const;
};

template <class T>
Task<T> Conversation::read(Endpoint request) {
    const auto known = revision.value();
    checkSame(known);
    std::exception_ptr refusal;
    try {
        auto answer = co_await session.read<T>(std::move(request));
        checkSame(known);
        co_return answer;
    } catch (const std::exception&) {
        refusal = std::current_exception();
    }
    checkSame(known);
    std::rethrow_exception(refusal);
}
