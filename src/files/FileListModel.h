#pragma once

#include "AsyncAction.h"
#include "ChatStore.h"
#include "ChatTransfer.h"
#include "LibraryList.h"
#include "RowModel.h"
#include "WindowFile.h"

/// The account's files, and the actions for them.
class FileListModel : public LibraryList {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Row {
        QString file;
        QString name;
        QString savedBy;
        QString amount;
        QString date;
        bool isPublic;
        /// The user can change who has access.
        bool manageable;
        /// The public link, or empty.
        QString link;
        /// The file for dragging it out of the list.
        WindowFile* dragged;
        bool operator==(const Row&) const = default;
        BOOST_DESCRIBE_CLASS(Row, (),
                             (file, name, savedBy, amount, date, isPublic, manageable, link, dragged), (), ())
    };
    using Rows = RowModel<Row, &Row::file>;

    // Set once.
    OBSERVED(ChatStore*, store)
    OBSERVED(QString, selected)
    ROWS(Rows, rows)
    /// The index of the selected file, or -1 if it isn't in the list.
    DERIVED(int, current)
    /// The id of the file that an action is running for, or empty.
    DERIVED(QString, busy)
    /// The name of the file that is being uploaded, or empty.
    DERIVED(QString, uploading)
    DERIVED(ChatTransfer*, transfer)
    /// The path of the file that is shown in the preview, or empty.
    DERIVED(QString, preview)
    ASYNC_ACTION(operation)

public:
    /// Moves the selection by this number of rows.
    Q_INVOKABLE void step(int count);
    Q_INVOKABLE void showPreview(const QString& file);
    Q_INVOKABLE void endPreview();
    /// Saves a copy to the folder for downloads.
    Q_INVOKABLE void download(const QString& file);
    Q_INVOKABLE void askVyn(const QString& file);
    Q_INVOKABLE void upload(const QList<QUrl>& files);
    /// Asks the user for files to upload.
    Q_INVOKABLE void choose();

Q_SIGNALS:
    /// Emitted before an upload, to end the search and to show the newest files.
    void allWanted();

protected:
    void begin() override;
    void show(const std::vector<LibraryFile>& files) override;

private:
    void perform(const QString& file, Task<> (FileListModel::*action)(LibraryFile));
    Task<> run(LibraryFile file, Task<> (FileListModel::*action)(LibraryFile));
    Task<> fetch(LibraryFile file);
    Task<> saveToDownloads(LibraryFile file);
    Task<> chooseFiles();

    std::shared_ptr<LibraryDownload> shown;
    std::map<QUuid, std::shared_ptr<WindowFile>> dragged;
    DeferredObserver dates{[this] { update(); }};
    RunningTask choosing;
    TaskScope scope;
};
