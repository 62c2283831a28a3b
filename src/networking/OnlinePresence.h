#pragma once

#include "Clock.h"
#include "Observed.h"

#include <QJsonObject>
#include <QSet>
#include <QUuid>
#include <QtQml/qqmlregistration.h>

/// Who is online among the people on screen. Only people that a view watches are subscribed to. A report
/// expires after a while, unless a newer one replaces it.
class OnlinePresence : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes from the realtime channel.")
public:
    using Send = std::function<Task<>(QString requestID, QStringList users)>;

    explicit OnlinePresence(Clock::duration lifetime);
    ~OnlinePresence() override;

    ObservedValue<QSet<QUuid>> online;

    /// Each view passes an id of its own as `watcher`. A null user stops watching.
    void watch(const QUuid& watcher, const QUuid& user);

    /// Called when the channel is open. `send` sends a subscription over it.
    void connect(Send send);
    void disconnect();
    /// Renews the subscription. With `ifChanged`, only if the set of watched people has changed.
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
