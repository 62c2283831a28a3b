#pragma once

#include "NewsRead.h"
#include "Notice.h"
#include "Observed.h"
#include "Session.h"

#include <QUuid>
#include <QtQml/qqmlregistration.h>

/// The notices that the service keeps for the account, as far as they were read, the newest first. It follows
/// the service, and never runs ahead of it.
class NotificationInbox : public SessionPart {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with the session.")

    DERIVED(int, count)
    DERIVED(int, unread)
    DERIVED(bool, loading)
    /// Something is done to all notices.
    DERIVED(bool, updating)
    /// The service has older ones.
    DERIVED(bool, more)
    /// Why something did not work; empty for no reason.
    DERIVED(QString, error)
    /// They are looked at, and follow the service more closely.
    OBSERVED(bool, shown)

public:
    enum class Action { read, clear };

    explicit NotificationInbox(Session session);

    ObservedValue<std::vector<Notice>> rows;
    /// Counts the events after which there may be others.
    ObservedValue<int> revision;

    struct Load {
        /// The next page, in place of the first one.
        bool older = false;
    };
    // None of these fails: see `error`.
    Task<> load(Load what);
    Task<> markRead(Notice notice);
    /// The same id again means the same wish.
    Task<> apply(Action action, QUuid id);
    /// What was asked for last, else the first page.
    Task<> retry();

    // The same from views, where nobody waits for the end
    void startReading(const Notice& notice) { scope.start(markRead(notice)); }
    Q_INVOKABLE void markAllRead() { scope.start(apply(Action::read, QUuid::createUuid())); }
    Q_INVOKABLE void clear() { scope.start(apply(Action::clear, QUuid::createUuid())); }
    Q_INVOKABLE void loadOlder() { scope.start(load({.older = true})); }
    Q_INVOKABLE void startAgain() { scope.start(retry()); }

private:
    struct Page;

    void show(const Page& page, Load what);
    void setCursor(const std::optional<QString>& next);
    /// Events come in bursts: one page answers them all.
    void refreshAfter(std::chrono::milliseconds pause);

    /// The highest state of the inbox that was seen.
    qint64 version = -1;
    std::optional<QString> cursor;
    /// Counts the loads: an older one has nothing to say any longer.
    int newest = 0;
    /// Has not been confirmed yet.
    std::optional<std::pair<Action, QUuid>> pending;
    ObservedValue<QString> loadError;
    ObservedValue<QString> actionError;
    QPropertyNotifier opening;
    NewsRead news{[this] { return load({}); }};
    RunningTask refreshing;
};
