#pragma once

#include "ChatStore.h"
#include "DeferredObserver.h"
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

/// The reminders of an account. They are also updated when one of them becomes due without any other event.
class ReminderTimeline : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<ReminderRow, &ReminderRow::reminder>;

    /// Set only once.
    OBSERVED(ChatStore*, store)
    /// The next one first.
    ROWS(Rows, upcoming)
    /// The latest one first.
    ROWS(Rows, earlier)

    /// The number of reminders that are due and not dismissed, and the latest of them.
    DERIVED(int, dueCount)
    DERIVED(QUuid, due)
    DERIVED(QString, dueChat)
    DERIVED(QString, duePreview)

    /// The desktop won't show notifications for all reminders.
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

    DeferredObserver dates{[this] { update(); }};
    RunningTask next;
    TaskScope scope;
};
