#pragma once

#include "ChatPart.h"
#include "ConfirmedSends.h"
#include "Outgoing.h"

class ChatTransfer;

/// The messages that the user has sent and that aren't part of the history yet. Stores and sends them.
class Outbox : public ChatPart {
    Q_OBJECT
public:
    explicit Outbox(Conversation& conversation);

    /// The key under which the queue is stored. It doesn't exist if the queue is empty.
    static QString key(const QString& account, const QString& chat);
    /// Reads the stored queue. Entries that this version can't read are added to `unreadable`.
    static std::vector<Outgoing> stored(const QString& account, const QString& chat, QJsonArray& unreadable);

    const std::vector<Outgoing>& sends() const { return queued.value(); }
    void set(std::vector<Outgoing> sends);
    template <class Change>
    void edit(Change change) {
        auto copy = sends();
        change(copy);
        set(std::move(copy));
    }
    /// Adds messages at the end of the queue. The caller has to start the delivery.
    void add(std::vector<Outgoing> sends);
    /// Removes a message from the queue without deleting its files.
    void take(const QString& send);
    void discard(const QString& send);
    const Outgoing* find(const QString& send) const;
    /// Whether the message appears in the loaded history.
    bool isShown(const Outgoing& send) const;

    const Outgoing* failedSend() const;
    /// The first message that hasn't been accepted by the service, and hasn't failed permanently.
    const Outgoing* nextOutgoing() const;
    /// Failed messages that the service may have received.
    QSet<QString> interruptedIDs() const;

    /// Sends the queued messages one after the other. Returns the last one that may or may not have been
    /// received.
    Task<std::optional<QString>> drain();
    /// Marks the message as accepted if the service has it, although the response was lost.
    Task<> checkInterruptedSend(QString send);
    /// Puts a failed message back into the queue.
    void retry(const QString& send);

    QProperty<bool> sending;
    /// The id of the message that is being sent, or empty.
    ObservedValue<QString> sendingID;
    /// A short status text about it.
    ObservedValue<QString> progress;
    /// The upload that is running for this message.
    QProperty<std::shared_ptr<ChatTransfer>> upload;
    /// After a restart: the queue has to be compared with the history before anything is sent.
    ObservedValue<bool> needsCheck;
    QProperty<ConfirmedSends> confirmed;

Q_SIGNALS:
    /// Queued messages have appeared in the history.
    void arrived();
    /// The messages of an earlier run have been compared with the history.
    void checked();

private:
    void restore();
    void reconcile();
    bool shows(const std::vector<SharedMessage>& messages, const Outgoing& send) const;
    bool change(const QString& send, const std::function<void(Outgoing&)>& change);
    void accept(const QString& send);
    Task<> deliverOrExplain(QString send);
    Task<> deliver(QString send);
    Task<> uploadAndSend(Outgoing send);
    Task<UploadedFile> uploadFile(Attachment file, std::function<void(qint64, qint64)> progress);
    void keepSent(const Attachment& file) const;

    QProperty<std::vector<Outgoing>> queued;
    /// Stored messages that this version can't read. They are stored again unchanged, before the others.
    QJsonArray unreadable;
};
