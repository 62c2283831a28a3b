#pragma once

#include "Answer.h"
#include "Json.h"
#include "Log.h"

#include <QDBusConnection>
#include <QImage>
#include <QObject>
#include <deque>

/// What the desktop shows a person outside of the program's windows.
struct DesktopNotification {
    struct Action {
        QString id;
        QString title;

        bool operator==(const Action&) const = default;
    };
    /// A line of text that is written right in the notification.
    struct Reply {
        QString id;
        QString title;
        QString placeholder;
        /// Of the button that sends it.
        QString send;

        bool operator==(const Reply&) const = default;
    };

    /// The program's own name for it. A new one takes the place of the one that has the same id.
    QString id;
    QString title;
    /// Plain text, also where the desktop reads markup.
    QString body;
    /// Of the desktop's sound theme, such as "message-new-instant"; empty for silence.
    QString sound;
    std::optional<Reply> reply;
    std::vector<Action> actions;
    /// Whatever is needed to act on the answer.
    QJsonObject details;
    /// Beside the text; not kept with a notification for later.
    QImage picture;

    bool operator==(const DesktopNotification&) const = default;
};
BOOST_DESCRIBE_STRUCT(DesktopNotification::Action, (), (id, title))
BOOST_DESCRIBE_STRUCT(DesktopNotification::Reply, (), (id, title, placeholder, send))
BOOST_DESCRIBE_STRUCT(DesktopNotification, (), (id, title, body, sound, reply, actions, details))

/// Shows notifications through the desktop's own service. Everything happens in the order in which it was
/// asked for, and nothing waits for that service.
class DesktopNotifications : public QObject {
    Q_OBJECT
public:
    static DesktopNotifications& shared();
    explicit DesktopNotifications(QDBusConnection bus = QDBusConnection::sessionBus());

    /// Whether this desktop shows notifications.
    Task<bool> areShown();
    /// The answer comes when the desktop has taken it, or fails with a `BusFailure`; nobody has to wait.
    Answer<std::monostate> show(DesktopNotification notification);
    void withdraw(const QStringList& ids);
    /// Those whose ids begin so.
    void withdrawAll(const QString& beginning = {});

Q_SIGNALS:
    /// The person clicked the notification, or answered it: `action` is empty for a click, and `text` what
    /// was written as a reply. A window can come to the front by itself now.
    void answered(const DesktopNotification& notification, const QString& action, const QString& text);

private Q_SLOTS:
    void takeToken(uint number, const QString& token);
    void takeAction(uint number, const QString& action);
    void takeReply(uint number, const QString& text);
    void takeClosing(uint number, uint reason);

private:
    struct Shown {
        uint number;
        DesktopNotification notification;
        /// Its time on the screen is over. The desktop may keep it in a list.
        bool expired = false;
    };

    struct Waiting {
        DesktopNotification notification;
        Answer<std::monostate> taken;
    };

    Task<QStringList> abilities();
    Task<> passAll();
    Task<> pass(DesktopNotification notification);
    void close(uint number);
    void closeAll();
    const DesktopNotification* find(uint number) const;
    void answer(DesktopNotification notification, const QString& action, const QString& text);
    void forgetService();

    QDBusConnection bus;
    /// For the desktop to take those before. There is one of each id.
    std::deque<Waiting> waiting;
    bool isPassing = false;
    /// What the desktop is taking now; none when it was withdrawn meanwhile.
    std::optional<QString> underWay;
    /// By our own ids. The desktop has numbers for them, which end with its service.
    std::map<QString, Shown> shown;
    std::optional<QStringList> knownAbilities;
    /// Comes just before the click that it belongs to.
    QString clickToken;
    Log log{"Notifications"};
    TaskScope scope;
};
