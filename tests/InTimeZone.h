#pragma once

#include "SleepUntil.h"

#include <QByteArray>
#include <time.h>

/// Changes the time zone as long as this object exists.
class InTimeZone {
public:
    explicit InTimeZone(const char* zone)
        : before(qgetenv("TZ")) {
        travel(zone);
    }
    ~InTimeZone() { travel(before); }
    InTimeZone(const InTimeZone&) = delete;
    InTimeZone& operator=(const InTimeZone&) = delete;

private:
    static void travel(const QByteArray& zone) {
        if (zone.isEmpty())
            qunsetenv("TZ");
        else
            qputenv("TZ", zone);
        tzset();
        dateWasSet();
    }

    QByteArray before;
};
