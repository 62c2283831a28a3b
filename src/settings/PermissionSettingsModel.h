#pragma once

#include "RowModel.h"
#include "Task.h"

/// The permissions that the system gives to the program.
class PermissionSettingsModel : public QObject {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString title;
        QString detail;
        /// For example, "Allowed". Empty if the state is unknown and can't be changed.
        QString status;
        /// The page of the system settings where the permission can be changed, or -1.
        int page;
        bool operator==(const Row&) const = default;
    };
    using Rows = RowModel<Row, &Row::title>;

    ROWS(Rows, attachments)
    ROWS(Rows, calls)

public:
    PermissionSettingsModel();

    /// Reads the permissions again, because the user may have changed them in the system settings.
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
