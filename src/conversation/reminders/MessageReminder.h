#pragma once

#include "DesktopNotifications.h"

#include <QDateTime>
#include <QUuid>

/// Reminds the user of a message at a chosen time. The texts describe the message as it was when the reminder
/// was set.
struct MessageReminder {
    QUuid id = QUuid::createUuid();
    /// The id of the chat. Stored files use this name.
    QString room;
    QString message;
    QString chat;
    QString sender;
    QString preview;
    QDateTime date;
    bool dismissed = false;

    bool operator==(const MessageReminder&) const = default;

    QString notificationID() const;
    /// Returns nothing if the reminder is due or has been dismissed.
    std::optional<DesktopNotification> notification(const QString& account, const QDateTime& now) const;

    /// Removes the seconds, because reminders are only set for whole minutes.
    static QDateTime pickerTime(const QDateTime& date);
};
BOOST_DESCRIBE_STRUCT(MessageReminder, (), (id, room, message, chat, sender, preview, date, dismissed))
