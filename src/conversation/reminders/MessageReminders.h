#pragma once

#include "MessageReminder.h"
#include "Observed.h"
#include "Session.h"

#include <QtQml/qqmlregistration.h>
#include <set>

struct Chat;
struct ChatMessage;

/// The reminders of an account on this computer. The desktop shows a notification for each of them, and the
/// program shows those that are due until they are dismissed.
class MessageReminders : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Created by the session.")
    /// The desktop won't show notifications for all reminders.
    DERIVED(bool, permissionWarning)

public:
    explicit MessageReminders(Session session);

    /// The key under which the reminders are stored.
    static QString key(const QString& account);

    /// Sorted by time. Dismissed reminders stay until they are deleted.
    ObservedValue<std::vector<MessageReminder>> items;

    /// Replaces the message's previous reminder. Returns false if there can't be one.
    bool add(const ChatMessage& message, const Chat& chat, const QDateTime& date);
    void dismiss(const QUuid& reminder);
    void remove(const QUuid& reminder);
    /// The latest first.
    std::vector<MessageReminder> due(const QDateTime& time) const;
    /// Also returns a reminder that has been dismissed.
    std::optional<MessageReminder> reminder(const ChatMessage& message) const;

    /// Schedules the notifications of all future reminders again.
    void restoreNotifications();
    /// Only schedules the notifications that have failed before.
    void retryNotifications();

private:
    std::vector<MessageReminder> pending();
    Task<> schedule(std::vector<MessageReminder> reminders);
    void save();
    void cancel(const MessageReminder& reminder);

    /// The reminders whose notifications couldn't be scheduled.
    ObservedValue<std::set<QUuid>> failed;
    /// The stored reminders can't be read. They are moved to another key before they are overwritten.
    bool isUnreadable = false;
};
