#pragma once

#include "DesktopNotifications.h"
#include "WakeTimer.h"

/// Shows notifications at a later time. They are stored on disk, and the system starts the program for them
/// if it isn't running. Missed ones are shown at the next start.
class ScheduledNotifications {
public:
    static ScheduledNotifications& shared();
    ScheduledNotifications(DesktopNotifications& notifications, WakeTimer& wakeTimer);

    /// Replaces a waiting notification with the same id.
    void add(const DesktopNotification& notification, const QDateTime& date);
    /// Withdraws the notifications with these ids, whether they are waiting or shown.
    void withdraw(const QStringList& ids);
    /// Withdraws all notifications of the program, including those that weren't scheduled.
    void withdrawAll();

    struct Entry {
        DesktopNotification notification;
        QDateTime date;

        bool operator==(const Entry&) const = default;
    };

private:
    void changed();
    void save();
    Task<> showInTime();

    DesktopNotifications& notifications;
    WakeTimer& wakeTimer;
    std::vector<Entry> waiting;
    RunningTask showing;
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(ScheduledNotifications::Entry, (), (notification, date))
