#pragma once

#include "ChatStore.h"
#include "Follower.h"
#include "RowModel.h"
#include "ViewModel.h"

#include <QUuid>

/// A reminder as lists show it.
struct ReminderRow {
    QUuid reminder;
    QString chat;
    QString preview;
    QString time;
    bool operator==(const ReminderRow&) const = default;
};
BOOST_DESCRIBE_STRUCT(ReminderRow, (), (reminder, chat, preview, time))

/// The reminders of an account as time goes by: each is due at its moment, with nothing else happening.
class ReminderTimeline : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<ReminderRow, &ReminderRow::reminder>;

    /// Set once.
    OBSERVED(ChatStore*, store)
    /// The next one first.
    ROWS(Rows, upcoming)
    /// The last one first.
    ROWS(Rows, earlier)

    /// Those that are due and not dismissed. The latest of them stands for all.
    DERIVED(int, dueCount)
    DERIVED(QUuid, due)
    DERIVED(QString, dueChat)
    DERIVED(QString, duePreview)

    /// The desktop will not tell of all of them.
    DERIVED(bool, permissionWarning)

public:
    /// Shows the message in its chat.
    Q_INVOKABLE void open(const QUuid& reminder);
    Q_INVOKABLE void dismiss(const QUuid& reminder);
    Q_INVOKABLE void remove(const QUuid& reminder);

protected:
    void begin() override;

private:
    void update();

    QPropertyNotifier change;
    Follower dates{[this] { update(); }};
    RunningTask next;
    TaskScope scope;
};
