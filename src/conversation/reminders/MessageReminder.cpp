#include "MessageReminder.h"

#include "ComputerSettings.h"

#include <QCoreApplication>

QString MessageReminder::notificationID() const {
    return "reminder." + id.toString(QUuid::WithoutBraces).toUpper();
}

std::optional<DesktopNotification> MessageReminder::notification(const QString& account,
                                                                 const QDateTime& now) const {
    if (date <= now || dismissed)
        return std::nullopt;
    return DesktopNotification{
        .id = notificationID(),
        .title = chat,
        .body = QCoreApplication::translate("MessageReminder", "Message reminder from %1").arg(sender),
        .sound = ComputerSettings().playSounds ? QStringLiteral("message-new-instant") : QString(),
        .details = {{"account", account}, {"room", room}, {"message", message}}};
}

QDateTime MessageReminder::pickerTime(const QDateTime& date) {
    const auto time = date.toLocalTime().time();
    return date.addMSecs(-(time.second() * 1000 + time.msec()));
}
