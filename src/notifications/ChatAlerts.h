#pragma once

#include "DesktopNotifications.h"
#include "Inbox.h"
#include "NotificationPreferences.h"

/// Tells the person of new messages outside of the program's windows: by notifications, which can be
/// answered, and by the number on the program's icon.
class ChatAlerts : public SessionPart {
    Q_OBJECT
public:
    explicit ChatAlerts(Session session);
    void end() override;

    /// The notification of a chat's last message, as far as the person wants to see it.
    static DesktopNotification notification(const Chat& chat, const QString& account,
                                            const NotificationPreferences::AccountSettings& wishes);

private:
    void update(const Inbox::Loaded& change);
    /// `isFirst`: no other of those that came with it has made a sound.
    Task<> announce(Chat chat, std::shared_ptr<bool> isFirst);
    Task<std::optional<NotificationPreferences::Values>> wishes();
    Task<bool> allows(Chat chat, NotificationPreferences::Values wishes);
    Task<std::optional<ChatMessage>> lastMessage(Chat chat);
    /// The chat's row now; none when its last message is another one, or no longer worth a notification.
    std::optional<Chat> current(const Chat& chat) const;
    void answer(const DesktopNotification& notification, const QString& action, const QString& text);

    Inbox& inbox;
    QPropertyNotifier unreadChange;
};
