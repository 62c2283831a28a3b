#pragma once

#include <QDBusConnection>
#include <QObject>
#include <QVariantMap>
#include <map>

/// Replaces the desktop's notification service. Emit its signals to simulate what the user does with a
/// notification.
class TestNotifications : public QObject {
    Q_OBJECT
    Q_CLASSINFO("D-Bus Interface", "org.freedesktop.Notifications")
public:
    explicit TestNotifications(QStringList abilities = {"body", "body-markup", "actions", "inline-reply"});
    ~TestNotifications() override;

    struct Shown {
        QString title;
        QString body;
        QStringList actions;
        QVariantMap hints;
    };
    /// The visible notifications by their ids, which begin with 41.
    std::map<uint, Shown> shown;

public Q_SLOTS:
    QStringList GetCapabilities() { return abilities; }
    uint Notify(const QString& program, uint replaced, const QString& icon, const QString& title,
                const QString& body, const QStringList& actions, const QVariantMap& hints, int duration);
    void CloseNotification(uint number);

Q_SIGNALS:
    void ActivationToken(uint number, const QString& token);
    void ActionInvoked(uint number, const QString& action);
    void NotificationReplied(uint number, const QString& text);
    /// `reason` is 1 if the notification has expired, 2 if the user has closed it, and 3 if the program has
    /// closed it.
    void NotificationClosed(uint number, uint reason);

private:
    QDBusConnection bus;
    const QStringList abilities;
    uint last = 40;
};
