#pragma once

#include "Chat.h"
#include "Observed.h"
#include "PartRegistry.h"
#include "Session.h"

class ChatDraft;
class ChatHistory;
class HistorySync;
class Membership;
class MessageReceipts;
class Outbox;
class Quotes;
class Typing;

/// A chat. All views, the outbox and the realtime events share this object. It exists as long as a view or a
/// task uses it.
class Conversation : public QObject, public std::enable_shared_from_this<Conversation> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The chat store makes it.")

    OBSERVED(bool, accessDenied)

private:
    PartRegistry parts;

public:
    /// Why the history was reset.
    enum class Reset {
        /// The user has cleared it.
        cleared,
        /// The user had cleared it earlier, and a loaded page has only now revealed that. Data about newer
        /// messages stays valid.
        shortened,
        /// The user has left the chat and joined it again, which starts a new history.
        rejoined,
        /// The user can no longer read the chat.
        lost
    };

    Conversation(Chat chat, Session session);
    ~Conversation() override;

    const Session session;
    ObservedValue<Chat> chat;
    /// Incremented with each reset of the history.
    ObservedValue<int> revision;

    // The parts that show and send messages. Each of them may call those before it, and notifies those after
    // it by signals.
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

    /// Returns a part of the chat, which is created on first use: see `ChatPart`.
    template <class T>
    T& get() {
        return parts.get<T>(*this);
    }
    /// Sends a request. If the history is reset before the response arrives, this throws `Interrupted`.
    template <class T>
    Task<T> read(Endpoint request);

    /// Discards all data about the history, before a new one replaces it.
    void reset(Reset reason);
    Q_INVOKABLE void openLink(const QUrl& link) const;

Q_SIGNALS:
    void historyReset(Conversation::Reset reason);
    /// Something has failed because of an outage. The chat store repeats it later.
    void interrupted();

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
