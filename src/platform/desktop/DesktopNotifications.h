#pragma once

#include "Json.h"
#include "Log.h"
#include "SharedPromise.h"

#include <QDBusConnection>
#include <QImage>
#include <QObject>
#include <deque>

/// A notification that is shown by the desktop.
struct DesktopNotification {
    struct Action {
        QString id;
        QString title;

        bool operator==(const Action&) const = default;
    };
    /// A reply that is typed into the notification.
    struct Reply {
        QString id;
        QString title;
        QString placeholder;
        /// The text of the button that sends the reply.
        QString send;

        bool operator==(const Reply&) const = default;
    };

    /// Identifies the notification in this program. A new one with the same id replaces it.
    QString id;
    QString title;
    /// Plain text. It is escaped for desktops that support markup.
    QString body;
    /// A name from the desktop's sound theme, such as "message-new-instant", or empty for no sound.
    QString sound;
    std::optional<Reply> reply;
    std::vector<Action> actions;
    /// Data that is needed to handle a click or a reply.
    QJsonObject details;
    /// Shown beside the text. `ScheduledNotifications` doesn't store it.
    QImage picture;

    bool operator==(const DesktopNotification&) const = default;
};
BOOST_DESCRIBE_STRUCT(DesktopNotification::Action, (), (id, title))
BOOST_DESCRIBE_STRUCT(DesktopNotification::Reply, (), (id, title, placeholder, send))
BOOST_DESCRIBE_STRUCT(DesktopNotification, (), (id, title, body, sound, reply, actions, details))

/// Shows notifications through org.freedesktop.Notifications, in the order of the calls and without blocking.
class DesktopNotifications : public QObject {
    Q_OBJECT
public:
    static DesktopNotifications& shared();
    explicit DesktopNotifications(QDBusConnection bus = QDBusConnection::sessionBus());

    /// Whether this desktop shows notifications.
    Task<bool> areShown();
    /// The answer is given when the desktop has accepted the notification, or fails with a `BusFailure`. It
    /// may be ignored.
    SharedPromise<std::monostate> show(DesktopNotification notification);
    void withdraw(const QStringList& ids);
    /// Withdraws the notifications whose ids begin with this text.
    void withdrawAll(const QString& beginning = {});

Q_SIGNALS:
    /// Emitted when the person clicks the notification or answers it. `action` is empty for a click, and
    /// `text` is the typed reply. The program may now bring a window to the front.
    void answered(const DesktopNotification& notification, const QString& action, const QString& text);

private Q_SLOTS:
    void handleActivationToken(uint number, const QString& token);
    void handleAction(uint number, const QString& action);
    void handleReply(uint number, const QString& text);
    void handleClosed(uint number, uint reason);

private:
    struct Shown {
        uint number;
        DesktopNotification notification;
        /// The notification is no longer on the screen, but the desktop may keep it in a list.
        bool expired = false;
    };

    struct Waiting {
        DesktopNotification notification;
        SharedPromise<std::monostate> taken;
    };

    Task<QStringList> abilities();
    Task<> sendPending();
    Task<> send(DesktopNotification notification);
    void close(uint number);
    void closeAll();
    const DesktopNotification* find(uint number) const;
    void answer(DesktopNotification notification, const QString& action, const QString& text);
    void forgetService();

    QDBusConnection bus;
    /// Notifications that haven't been sent to the desktop yet, with unique ids.
    std::deque<Waiting> waiting;
    bool isPassing = false;
    /// The id of the notification that is being sent, or nothing if it has been withdrawn in the meantime.
    std::optional<QString> underWay;
    /// By `DesktopNotification::id`. The desktop's own numbers become invalid when its service ends.
    std::map<QString, Shown> shown;
    std::optional<QStringList> knownAbilities;
    /// The activation token, which arrives just before its click.
    QString clickToken;
    Log log{"Notifications"};
    TaskScope scope;
};
