#include "NotificationBellModel.h"

NotificationBellModel::NotificationBellModel() {
    inbox.setBinding([this] { return store.value() ? &store->session.get<NotificationInbox>() : nullptr; });
    hasActivity.setBinding([this] { return unread() > 0 || requests() > 0; });
    status.setBinding([this] {
        QStringList parts;
        if (const auto count = unread(); count > 0)
            parts.append(tr("%L1 unread").arg(count));
        if (const auto count = requests(); count > 0)
            parts.append(tr("Contact requests") + ' ' + QString::number(count));
        return parts.join(", ");
    });
}

#include "moc_NotificationBellModel.cpp"
