#pragma once

#include "OnlinePresence.h"

#include <QPointer>

/// Tells whether a person is online, and has the service asked about them meanwhile.
class PresenceWatch : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(OnlinePresence*, presence)
    /// Their id; empty for nobody.
    OBSERVED(QString, user)
    DERIVED(bool, online)

public:
    PresenceWatch();
    ~PresenceWatch() override;

private:
    void watch();

    const QUuid id = QUuid::createUuid();
    QPointer<OnlinePresence> watched;
    QPropertyNotifier presenceChange;
    QPropertyNotifier userChange;
};
