#pragma once

#include "ChatStore.h"
#include "NoticeSource.h"
#include "NotificationInbox.h"
#include "RowModel.h"
#include "ViewModel.h"

/// A notice as the list shows it.
struct NoticeRow {
    QString id;
    QString heading;
    QString detail;
    QString symbol;
    /// How long ago; empty when the service tells no readable time.
    QString time;
    bool unread = false;

    bool operator==(const NoticeRow&) const = default;
};
BOOST_DESCRIBE_STRUCT(NoticeRow, (), (id, heading, detail, symbol, time, unread))

/// The notices of the account while they are shown.
class RecentNoticesModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<NoticeRow, &NoticeRow::id>;

    /// Set once.
    OBSERVED(ChatStore*, store)
    ROWS(Rows, rows)
    /// The one whose text is not cut; empty for none.
    DERIVED(QString, expanded)

public:
    /// Shows what the notice is about, or all of its text.
    Q_INVOKABLE void open(int row);

Q_SIGNALS:
    /// The main window is about to show a chat.
    void leaving();
    void sourceWanted(const NoticeSource& source);
    /// An agent has asked in a chat of others: the question can't be shown there.
    void approvalsWanted();

protected:
    void begin() override;

private:
    NotificationInbox& inbox() const;
    void update();
    Task<> keepUp();

    QPropertyNotifier change;
    TaskScope scope;
};
