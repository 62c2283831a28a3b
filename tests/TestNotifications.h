#pragma once

#include <QDBusConnection>
#include <QObject>
#include <QVariantMap>
#include <map>

/// Takes notifications in place of the desktop, and shows them to nobody. Its signals are what the person
/// does with them.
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
    /// By their numbers, which begin with 41.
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
    /// 1: after its time; 2: by the person; 3: by the program.
    void NotificationClosed(uint number, uint reason);

private:
    QDBusConnection bus;
    const QStringList abilities;
    uint last = 40;
};
