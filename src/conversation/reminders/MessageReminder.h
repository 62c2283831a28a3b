#pragma once

#include "DesktopNotifications.h"

#include <QDateTime>
#include <QUuid>

/// Brings a message back at a chosen time. What it says of the message is as it was when it was set.
struct MessageReminder {
    QUuid id = QUuid::createUuid();
    QString room;
    QString message;
    QString chat;
    QString sender;
    QString preview;
    QDateTime date;
    /// The person has seen it.
    bool dismissed = false;

    bool operator==(const MessageReminder&) const = default;

    QString notificationID() const;
    /// None for one that is due or dismissed.
    std::optional<DesktopNotification> notification(const QString& account, const QDateTime& now) const;

    /// Reminders ring at whole minutes.
    static QDateTime pickerTime(const QDateTime& date);
};
BOOST_DESCRIBE_STRUCT(MessageReminder, (), (id, room, message, chat, sender, preview, date, dismissed))
