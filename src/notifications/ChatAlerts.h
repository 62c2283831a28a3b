#pragma once

#include "DesktopNotifications.h"
#include "Inbox.h"
#include "NotificationPreferences.h"

/// Shows new messages outside of the program's windows: as notifications with a reply field, and as a number
/// on the program's icon.
class ChatAlerts : public SessionPart {
    Q_OBJECT
public:
    explicit ChatAlerts(Session session);
    void end() override;

    /// Creates the notification for a chat's last message. The preferences decide whether it has the text.
    static DesktopNotification notification(const Chat& chat, const QString& account,
                                            const NotificationPreferences::AccountSettings& wishes);

private:
    void update(const Inbox::Loaded& change);
    /// `isFirst` is shared by all notifications of one update, so that only the first one makes a sound.
    Task<> announce(Chat chat, std::shared_ptr<bool> isFirst);
    Task<std::optional<NotificationPreferences::Values>> currentPreferences();
    Task<bool> allows(Chat chat, NotificationPreferences::Values wishes);
    Task<std::optional<ChatMessage>> lastMessage(Chat chat);
    /// Returns the chat's current row, or nothing if there is a newer message or the message needs no
    /// notification any more.
    std::optional<Chat> current(const Chat& chat) const;
    void answer(const DesktopNotification& notification, const QString& action, const QString& text);

    Inbox& inbox;
    QPropertyNotifier unreadChange;
};
