#include "PendingNotificationActions.h"

PendingNotificationActions& PendingNotificationActions::shared() {
    static PendingNotificationActions answers;
    return answers;
}

PendingNotificationActions::PendingNotificationActions() {
    connect(&DesktopNotifications::shared(), &DesktopNotifications::answered, this,
            [this](const DesktopNotification& notification, const QString& action, const QString& text) {
                if (collects)
                    waiting.push_back({notification, action, text});
            });
}

std::vector<PendingNotificationActions::Answer> PendingNotificationActions::take() {
    collects = false;
    return std::exchange(waiting, {});
}

void PendingNotificationActions::collect() {
    collects = true;
}

#include "moc_PendingNotificationActions.cpp"
