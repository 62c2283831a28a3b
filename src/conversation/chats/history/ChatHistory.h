#pragma once

#include "ChatPart.h"
#include "History.h"

class HistoryPassage;

/// The loaded messages of the chat, and their changes.
class ChatHistory : public ChatPart {
    Q_OBJECT
public:
    explicit ChatHistory(Conversation& conversation);

    const History& loaded() const { return heldHistory.value(); }
    void set(History history);
    template <class Change>
    void edit(Change change) {
        auto copy = loaded();
        change(copy);
        set(std::move(copy));
    }
    /// The messages that the transcript shows.
    const std::vector<SharedMessage>& rows() const { return shown.value(); }
    const std::optional<SharedMessage>& latestSent() const { return sent.value(); }
    /// Whether `latestSent` has been delivered, and who has read it.
    QProperty<std::optional<Delivery>> receipt;

    /// Open sections of older history. The views that show them own them.
    std::vector<std::weak_ptr<HistoryPassage>> passages;
    std::vector<std::shared_ptr<HistoryPassage>> openPassages() const;
    /// Messages that are quoted or referred to but aren't part of the loaded history, by id.
    ObservedValue<std::map<QString, SharedMessage>> quoted;
    void keepQuoted(const SharedMessage& message);
    /// Looks for a message in the loaded history and in open passages.
    std::optional<SharedMessage> loadedMessage(const QString& id) const;
    /// Also looks among the quoted messages.
    std::optional<SharedMessage> original(const QString& id) const;
    /// The rows of the loaded history and of open passages, in order.
    std::vector<SharedMessage> loadedRows() const;

    void receiveRecall(const ChatMessage& message);
    void remove(const QString& id);
    void replace(const ChatMessage& update);

Q_SIGNALS:
    /// Responses that are still pending contain an outdated version of this message. `recalled` is its new
    /// version, or null if it was deleted.
    void overtaken(const QString& id, const ChatMessage* recalled);
    /// Emitted before `held` is replaced by a history with a new page.
    void merging(const History& merged);
    void changed();
    /// Emitted for each new message. `opening` is true if it was sent before the chat was opened.
    void received(const ChatMessage& message, const QDateTime& now, bool opening);
    /// A message of the chat has changed, whether it is loaded or not.
    void updated(const ChatMessage& message);
    /// A message was deleted or recalled. References to it have to be removed.
    void withdrawn(const QString& id);
    /// The copy on the disk is outdated. If `held` is true, the loaded history has to be saved; otherwise,
    /// only this message has to be removed.
    void outdated(const QString& id, bool held);

private:
    void withdraw(const QString& id);

    QProperty<History> heldHistory;
    QProperty<std::vector<SharedMessage>> shown;
    QProperty<std::optional<SharedMessage>> sent;
};
