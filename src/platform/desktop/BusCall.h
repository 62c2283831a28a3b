#pragma once

#include "Failure.h"
#include "Task.h"

#include <QDBusConnection>
#include <QDBusMessage>
#include <chrono>

/// A D-Bus call that failed, for example because the service refused it or isn't running.
class BusFailure final : public Failure {
public:
    explicit BusFailure(const QDBusMessage& reply);
    QString description() const override;

    /// The D-Bus error, such as "org.freedesktop.DBus.Error.ServiceUnknown".
    QString name;
    QString message;
};

/// Calls a D-Bus method and returns its results, without blocking the event loop. Throws `BusFailure`.
Task<QVariantList> callOnBus(QDBusConnection bus, QDBusMessage request,
                             std::chrono::milliseconds timeout = std::chrono::seconds(25));
