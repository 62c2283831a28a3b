#pragma once

#include "Failure.h"
#include "Task.h"

#include <QDBusConnection>
#include <QDBusMessage>
#include <chrono>

/// Another program of the desktop refused a call, or isn't there to answer it.
class BusFailure final : public Failure {
public:
    explicit BusFailure(const QDBusMessage& reply);
    QString description() const override;

    /// Such as "org.freedesktop.DBus.Error.ServiceUnknown".
    QString name;
    QString message;
};

/// Calls another program of the desktop and gives what it returns. A program that hangs holds up nobody else.
Task<QVariantList> callOnBus(QDBusConnection bus, QDBusMessage request,
                             std::chrono::milliseconds patience = std::chrono::seconds(25));
