#pragma once

#include "ChatPart.h"
#include "ConfirmedSends.h"
#include "Outgoing.h"

class ChatTransfer;

/// The messages that the user has sent and that the history doesn't show yet, and their way to the service.
class Outbox : public ChatPart {
    Q_OBJECT
public:
    explicit Outbox(Conversation& room);

    /// Where they lie on this computer. For a chat without any there is nothing.
    static QString key(const QString& account, const QString& chat);
    /// What lies there, as far as this version can read it; the rest goes into `unreadable`.
    static std::vector<Outgoing> stored(const QString& account, const QString& chat, QJsonArray& unreadable);

    const std::vector<Outgoing>& sends() const { return queued.value(); }
    void set(std::vector<Outgoing> sends);
    template <class Change>
    void edit(Change change) {
        auto copy = sends();
        change(copy);
        set(std::move(copy));
    }
    /// To be sent after those before it. The caller then has it delivered.
    void add(std::vector<Outgoing> sends);
    /// Takes a send out; its files stay.
    void take(const QString& send);
    void discard(const QString& send);
    const Outgoing* find(const QString& send) const;
    /// The held history has its message.
    bool isShown(const Outgoing& send) const;

    const Outgoing* failedSend() const;
    /// The first that is not accepted and has not failed for good.
    const Outgoing* nextOutgoing() const;
    /// Failed sends that may have reached the service.
    QSet<QString> interruptedIDs() const;

    /// Sends what is queued, one after the other. Gives the last send whose outcome is unknown.
    Task<std::optional<QString>> drain();
    /// Accepts a send whose message the service has, though its answer was lost.
    Task<> checkInterruptedSend(QString send);
    /// Makes a failed send wait for delivery again.
    void retry(const QString& send);

    QProperty<bool> sending;
    /// The queued send that is under way; empty for none.
    ObservedValue<QString> sendingID;
    /// A short status of it.
    ObservedValue<QString> progress;
    /// Of the file that is being sent.
    QProperty<std::shared_ptr<ChatTransfer>> upload;
    /// The sends must be compared with the history before anything is sent again.
    ObservedValue<bool> needsCheck;
    QProperty<ConfirmedSends> confirmed;

Q_SIGNALS:
    /// The history shows sends now that were queued.
    void arrived();
    /// What an earlier run has left has been compared with the history.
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
    /// Stored sends that this version can't read: they stay as they are, before the others.
    QJsonArray unreadable;
};
