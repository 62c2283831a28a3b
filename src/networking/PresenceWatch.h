#pragma once

#include "OnlinePresence.h"

#include <QPointer>

/// Whether a person is online. Subscribes to their status while this object exists.
class PresenceWatch : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(OnlinePresence*, presence)
    /// The id of the person, or empty.
    OBSERVED(QString, user)
    DERIVED(bool, online)

public:
    PresenceWatch();
    ~PresenceWatch() override;

private:
    void watch();

    const QUuid id = QUuid::createUuid();
    QPointer<OnlinePresence> watched;
};
