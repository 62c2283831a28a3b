#pragma once

#include "ChatPart.h"
#include "CoalescedReload.h"

#include <QSet>

/// Loads single messages again that have changed on the service.
class MessageReloads : public ChatPart {
    Q_OBJECT
public:
    explicit MessageReloads(Conversation& conversation);

    /// Loads a known message again. If it changes several times in the meantime, only one more load follows.
    Task<> reload(QString id);
    /// The message was edited, and has to be loaded again.
    void messageEdited(const QString& id);

    /// The messages that are being loaded.
    QSet<QString> running() const;
    /// Messages that have to be loaded again later, for example after an outage.
    const QSet<QString>& interrupted() const { return interruptedMessages; }
    /// A page of the history is being loaded. Reloads are postponed, because the page could replace a newer
    /// version of the message.
    ObservedValue<bool> paused;

Q_SIGNALS:
    void began(const QString& id);

private:
    Task<> read(QString id);
    void retry(const QString& id);

    /// The current request for each message. Responses to earlier requests are ignored.
    std::map<QString, QUuid> requests;
    QSet<QString> interruptedMessages;
    /// The running reloads by message id.
    std::map<QString, CoalescedReload> reloads;
};
