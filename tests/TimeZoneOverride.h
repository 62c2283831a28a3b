#pragma once

#include "SleepUntil.h"

#include <QByteArray>
#include <time.h>

/// Changes the time zone as long as this object exists.
class TimeZoneOverride {
public:
    explicit TimeZoneOverride(const char* zone)
        : before(qgetenv("TZ")) {
        apply(zone);
    }
    ~TimeZoneOverride() { apply(before); }
    TimeZoneOverride(const TimeZoneOverride&) = delete;
    TimeZoneOverride& operator=(const TimeZoneOverride&) = delete;

private:
    static void apply(const QByteArray& zone) {
        if (zone.isEmpty())
            qunsetenv("TZ");
        else
            qputenv("TZ", zone);
        tzset();
        notifyClockChanged();
    }

    QByteArray before;
};
