#pragma once

#include "ChatPart.h"
#include "History.h"

class HistoryPassage;

/// The messages of the chat that are held, and what becomes of them.
class ChatHistory : public ChatPart {
    Q_OBJECT
public:
    explicit ChatHistory(Conversation& room);

    const History& held() const { return heldHistory.value(); }
    void set(History history);
    template <class Change>
    void edit(Change change) {
        auto copy = held();
        change(copy);
        set(std::move(copy));
    }
    /// The rows of the transcript.
    const std::vector<SharedMessage>& rows() const { return shown.value(); }
    /// The user's newest message.
    const std::optional<SharedMessage>& latestSent() const { return sent.value(); }
    /// Whether it has arrived, and who has read it.
    QProperty<std::optional<Delivery>> receipt;

    /// Slices of older history that are open, held by whoever shows them.
    std::vector<std::weak_ptr<HistoryPassage>> passages;
    std::vector<std::shared_ptr<HistoryPassage>> openPassages() const;
    /// Messages that others refer to and that are not among the held ones, by id.
    ObservedValue<std::map<QString, SharedMessage>> quoted;
    void keepQuoted(const SharedMessage& message);
    /// A message that is held, also in a passage.
    std::optional<SharedMessage> loadedMessage(const QString& id) const;
    /// That, or one that is only quoted.
    std::optional<SharedMessage> original(const QString& id) const;
    /// Every row that is held, in order: the newest ones and those of open passages.
    std::vector<SharedMessage> loadedRows() const;

    void receiveRecall(const ChatMessage& message);
    void remove(const QString& id);
    void replace(const ChatMessage& update);

Q_SIGNALS:
    /// A newer state of a message is known than what may be on its way: as recalled, or null when it is gone.
    void overtaken(const QString& id, const ChatMessage* recalled);
    /// `held` is about to be replaced by a history that a page was merged into.
    void merging(const History& merged);
    void changed();
    /// A message is new. `opening`: it was there before the chat was opened.
    void received(const ChatMessage& message, const QDateTime& now, bool opening);
    /// One message of the chat is another version now, held here or not.
    void updated(const ChatMessage& message);
    /// One was deleted or recalled: nothing may go on referring to it.
    void withdrawn(const QString& id);
    /// The copy on the disk is no longer right: `held` if that is known here, else this message in it.
    void outdated(const QString& id, bool held);

private:
    void withdraw(const QString& id);

    QProperty<History> heldHistory;
    QProperty<std::vector<SharedMessage>> shown;
    QProperty<std::optional<SharedMessage>> sent;
};
