#pragma once

#include "CoalescedReload.h"
#include "Notice.h"
#include "Observed.h"
#include "Session.h"

#include <QUuid>
#include <QtQml/qqmlregistration.h>

/// The notices that the service keeps for the account, with the newest first. Changes only appear after the
/// service has confirmed them.
class NotificationInbox : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the session.")

    DERIVED(int, count)
    DERIVED(int, unread)
    DERIVED(bool, loading)
    /// An action on all notices is running.
    DERIVED(bool, updating)
    /// There are older notices to load.
    DERIVED(bool, more)
    /// Why the last operation has failed, or empty.
    DERIVED(QString, error)
    /// The notices are visible, and events reload them with a shorter delay.
    OBSERVED(bool, shown)

public:
    enum class Action { read, clear };

    explicit NotificationInbox(Session session);

    ObservedValue<std::vector<Notice>> rows;
    /// Incremented with each event that may have changed the notices.
    ObservedValue<int> revision;

    struct Load {
        /// Load the next page instead of the first one.
        bool older = false;
    };
    // These functions never fail: see `error`.
    Task<> load(Load what);
    Task<> markRead(Notice notice);
    /// If an action is repeated with the same id, the service only carries it out once.
    Task<> apply(Action action, QUuid id);
    /// Repeats the last action if it isn't confirmed, or else loads the first page.
    Task<> retry();

    // For views, which don't wait for the result
    void startReading(const Notice& notice) { scope.start(markRead(notice)); }
    Q_INVOKABLE void markAllRead() { scope.start(apply(Action::read, QUuid::createUuid())); }
    Q_INVOKABLE void clear() { scope.start(apply(Action::clear, QUuid::createUuid())); }
    Q_INVOKABLE void loadOlder() { scope.start(load({.older = true})); }
    Q_INVOKABLE void startAgain() { scope.start(retry()); }

private:
    struct Page;

    void show(const Page& page, Load what);
    void setCursor(const std::optional<QString>& next);
    /// Reloads after a delay, so that several events in a row cause only one reload.
    void refreshAfter(std::chrono::milliseconds pause);

    /// The newest version of the inbox that the service has returned.
    qint64 version = -1;
    std::optional<QString> cursor;
    /// The number of the newest load. The results of older ones are ignored.
    int newest = 0;
    /// The last action, until the service has confirmed it.
    std::optional<std::pair<Action, QUuid>> pending;
    ObservedValue<QString> loadError;
    ObservedValue<QString> actionError;
    CoalescedReload reloads{[this] { return load({}); }};
    RunningTask refreshing;
};
