#pragma once

#include "ChatStore.h"
#include "NoticeSource.h"
#include "NotificationInbox.h"
#include "RowModel.h"
#include "ViewModel.h"

/// A row in the list of notices.
struct NoticeRow {
    QString id;
    QString heading;
    QString detail;
    QString symbol;
    /// How long ago the notice was created, or empty if the service returned an invalid time.
    QString time;
    bool unread = false;

    bool operator==(const NoticeRow&) const = default;
};
BOOST_DESCRIBE_STRUCT(NoticeRow, (), (id, heading, detail, symbol, time, unread))

/// The rows for the list of notices.
class RecentNoticesModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<NoticeRow, &NoticeRow::id>;

    /// Set once.
    OBSERVED(ChatStore*, store)
    ROWS(Rows, rows)
    /// The id of the notice whose whole text is visible, or empty.
    DERIVED(QString, expanded)

public:
    /// Opens what the notice is about, if possible. Otherwise, shows or hides its whole text.
    Q_INVOKABLE void open(int row);

Q_SIGNALS:
    /// Emitted before the main window shows a chat.
    void leaving();
    void sourceWanted(const NoticeSource& source);
    /// Emitted to show the approvals, if an agent has asked in a chat that the user can't open.
    void approvalsWanted();

protected:
    void begin() override;

private:
    NotificationInbox& inbox() const;
    void update();
    Task<> updateEveryMinute();

    TaskScope scope;
};
