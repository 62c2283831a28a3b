#pragma once

#include "MessageReminder.h"
#include "Observed.h"
#include "Session.h"

#include <QtQml/qqmlregistration.h>
#include <set>

struct Chat;
struct ChatMessage;

/// The reminders of an account on this computer. The desktop tells of each in time, and the program shows
/// those that are due until they are dismissed.
class MessageReminders : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the session.")
    /// The desktop will not tell of all of them.
    DERIVED(bool, permissionWarning)

public:
    explicit MessageReminders(Session session);

    /// Where they lie on this computer.
    static QString key(const QString& account);

    /// The first to ring stands first. The dismissed ones stay until they are deleted.
    QProperty<std::vector<MessageReminder>> items;

    /// Takes the place of the one that the message has. False when there can be none.
    bool add(const ChatMessage& message, const Chat& chat, const QDateTime& date);
    void dismiss(const QUuid& reminder);
    void remove(const QUuid& reminder);
    /// The latest first.
    std::vector<MessageReminder> due(const QDateTime& time) const;
    /// Also when it is dismissed.
    std::optional<MessageReminder> reminder(const ChatMessage& message) const;

    /// Tells the desktop again of those that are to come.
    void restoreNotifications();
    /// Only of those that it had not taken.
    void retryNotifications();

private:
    std::vector<MessageReminder> pending();
    Task<> schedule(std::vector<MessageReminder> reminders);
    void save();
    void cancel(const MessageReminder& reminder);

    /// The desktop didn't take these.
    QProperty<std::set<QUuid>> failed;
    /// What is stored can't be read. It is put aside before it is written over.
    bool isUnreadable = false;
};
