#pragma once

#include "RowModel.h"
#include "Task.h"

/// What the system lets the program do, row by row.
class PermissionSettingsModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString title;
        QString detail;
        /// "Allowed", for example; empty when there is nothing to tell.
        QString status;
        /// Of the desktop's own settings, where it can be changed; -1 for none.
        int page;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::title>;

    ROWS(Rows, attachments)
    ROWS(Rows, calls)

public:
    PermissionSettingsModel();

    /// The person may have changed something elsewhere.
    Q_INVOKABLE void refresh();
    Q_INVOKABLE void openSettings(int page);

private:
    struct States;
    Task<> read();
    void show(const States& states);

    RunningTask reading;
    TaskScope scope;
};
BOOST_DESCRIBE_STRUCT(PermissionSettingsModel::Row, (), (title, detail, status, page))
