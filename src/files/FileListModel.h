#pragma once

#include "Attempt.h"
#include "ChatStore.h"
#include "ChatTransfer.h"
#include "LibraryList.h"
#include "RowModel.h"
#include "WindowFile.h"

/// The account's library, and what can be done with its files.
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
        /// Others can be invited to it.
        bool manageable;
        /// For whomever it is given to.
        QString link;
        /// To be dragged out of the list.
        WindowFile* dragged;
        bool operator==(const Row&) const = default;
        BOOST_DESCRIBE_CLASS(Row, (),
                             (file, name, savedBy, amount, date, isPublic, manageable, link, dragged), (), ())
    };
    using Rows = RowModel<Row, &Row::file>;

    // It stays as it is.
    OBSERVED(ChatStore*, store)
    OBSERVED(QString, selected)
    ROWS(Rows, rows)
    /// The place of the selected one; -1 while it isn't shown.
    DERIVED(int, current)
    /// The file that something is being done with.
    DERIVED(QString, busy)
    /// The name of the one that is being uploaded; empty for none.
    DERIVED(QString, uploading)
    DERIVED(ChatTransfer*, transfer)
    /// Where the copy lies that shall be looked at; empty for none.
    DERIVED(QString, preview)
    ATTEMPT(operation)

public:
    /// Moves the selection by that many rows.
    Q_INVOKABLE void step(int count);
    Q_INVOKABLE void look(const QString& file);
    Q_INVOKABLE void endPreview();
    /// Into the folder for downloads.
    Q_INVOKABLE void download(const QString& file);
    Q_INVOKABLE void ask(const QString& file);
    Q_INVOKABLE void upload(const QList<QUrl>& files);
    /// Lets the person choose what to upload.
    Q_INVOKABLE void choose();

Q_SIGNALS:
    /// All files shall be seen.
    void allWanted();

protected:
    void begin() override;
    void show(const std::vector<LibraryFile>& files) override;

private:
    void perform(const QString& file, Task<> (FileListModel::*action)(LibraryFile));
    Task<> run(LibraryFile file, Task<> (FileListModel::*action)(LibraryFile));
    Task<> fetch(LibraryFile file);
    Task<> keep(LibraryFile file);
    Task<> chooseFiles();

    std::shared_ptr<LibraryDownload> shown;
    std::map<QUuid, std::shared_ptr<WindowFile>> dragged;
    QPropertyNotifier selection;
    Follower dates{[this] { update(); }};
    RunningTask choosing;
    TaskScope scope;
};
