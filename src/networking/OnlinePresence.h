#pragma once

#include "Clock.h"
#include "Observed.h"

#include <QJsonObject>
#include <QSet>
#include <QUuid>
#include <QtQml/qqmlregistration.h>

/// Who of the people on screen is online right now. The service is asked for exactly those that a view
/// watches; each report holds for a while, unless a newer one says otherwise.
class OnlinePresence : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes from the realtime channel.")
public:
    using Send = std::function<Task<>(QString requestID, QStringList users)>;

    explicit OnlinePresence(Clock::duration lifetime);
    ~OnlinePresence() override;

    ObservedValue<QSet<QUuid>> online;

    /// Each view has an id of its own; a null user ends its watch.
    void watch(const QUuid& watcher, const QUuid& user);

    /// The channel is open, and this sends a subscription over it.
    void connect(Send send);
    void disconnect();
    /// Renews the subscription; with `ifChanged` only when other people are watched now.
    Task<> refresh(bool ifChanged);
    void receive(const QString& type, const QJsonObject& message);

private:
    void schedule();
    void reset();
    void clear(const QUuid& user);

    std::map<QUuid, QUuid> watches;
    QSet<QUuid> subscribed;
    std::optional<QString> request;
    qint64 sequence = -1;
    Send send;
    RunningTask pending;
    std::map<QUuid, RunningTask> expiry;
    const Clock::duration lifetime;
    TaskScope scope;
};
