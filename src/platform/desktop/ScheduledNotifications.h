#pragma once

#include "DesktopNotifications.h"
#include "WakeTimer.h"

/// Notifications for a later time. They stand on the disk, and the program is started for them when it
/// doesn't run; what it has missed is shown when it starts.
class ScheduledNotifications {
public:
    static ScheduledNotifications& shared();
    ScheduledNotifications(DesktopNotifications& notifications, WakeTimer& wakeTimer);

    /// Takes the place of one that waits with the same id.
    void add(const DesktopNotification& notification, const QDateTime& date);
    /// Those with these ids, whether they still wait or are shown.
    void withdraw(const QStringList& ids);
    /// All of the program, also those that were shown at once.
    void withdrawAll();

    struct Entry {
        DesktopNotification notification;
        QDateTime date;

        bool operator==(const Entry&) const = default;
    };

private:
    void changed();
    void keep();
    Task<> showInTime();

    DesktopNotifications& notifications;
    WakeTimer& wakeTimer;
    std::vector<Entry> waiting;
    RunningTask showing;
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(ScheduledNotifications::Entry, (), (notification, date))
