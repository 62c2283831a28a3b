#pragma once

#include "LibraryFile.h"
#include "Observed.h"
#include "Session.h"

#include <QSet>

struct Attachment;
class LibraryDownload;

/// The files that an account has stored on the service. Each view loads its own list.
class FileLibrary : public QObject, public std::enable_shared_from_this<FileLibrary> {
    Q_OBJECT
    DERIVED(bool, loading)
    /// Why the last load has failed, or empty.
    DERIVED(QString, error)
    /// There are older files to load.
    DERIVED(bool, hasMore)
    /// The number of loads that have ended, successful or not.
    DERIVED(int, completedLoads)

public:
    explicit FileLibrary(Session session)
        : session(std::move(session)) {}

    const Session session;
    /// The newest first.
    QProperty<std::vector<LibraryFile>> files;

    /// Bindings that call this function update automatically.
    std::optional<LibraryFile> find(const QUuid& id) const;

    /// Loads the newest files, or the next older ones. Never fails: see `error`.
    Task<> load(bool older);
    /// Repeats the load that has failed last.
    Task<> retry() { return load(failedOnOlder); }

    /// Saves a copy in the folder, and returns its path.
    Task<QString> save(LibraryFile file, QString folder);

    /// Asks the service whether anyone with the link can open the file.
    Task<> refreshLinkAccess(QUuid file);
    Task<> setLinkAccess(bool isPublic, QUuid file);

    static Task<std::shared_ptr<LibraryDownload>> download(LibraryFile file, Session session);
    /// Returns a copy to send. The caller owns its file. Throws an error that can be shown to the user.
    static Task<Attachment> attachment(LibraryFile file, Session session);

private:
    Task<> read(bool older);
    void accept(LibraryPage page, const std::optional<QString>& asked);
    void apply(const FileVisibility& visibility, const QUuid& file);

    std::optional<QString> cursor;
    /// The cursors that have been used. If the service returned one again, loading would never end.
    QSet<QString> passed;
    bool failedOnOlder = false;
    int newest = 0;
};
