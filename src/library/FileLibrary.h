#pragma once

#include "LibraryFile.h"
#include "Observed.h"
#include "Session.h"

#include <QSet>

struct Attachment;
class LibraryDownload;

/// The files that an account keeps on the service, as far as one view has loaded them.
class FileLibrary : public QObject, public std::enable_shared_from_this<FileLibrary> {
    Q_OBJECT
    DERIVED(bool, loading)
    /// Why the last load has failed; empty for no reason.
    DERIVED(QString, error)
    /// There are older ones.
    DERIVED(bool, hasMore)
    /// Counts the loads that have ended, whatever came of them.
    DERIVED(int, completedLoads)

public:
    explicit FileLibrary(Session session)
        : session(std::move(session)) {}

    const Session session;
    /// The newest first.
    QProperty<std::vector<LibraryFile>> files;

    /// Bindings follow it.
    std::optional<LibraryFile> find(const QUuid& id) const;

    /// The newest ones, or those before the oldest that is known. It never fails: see `error`.
    Task<> load(bool older);
    /// What has failed last.
    Task<> retry() { return load(failedOnOlder); }

    /// Gives the path of the copy.
    Task<QString> save(LibraryFile file, QString folder);

    /// Asks the service whether anyone with the link can open it.
    Task<> refreshLinkAccess(QUuid file);
    Task<> setLinkAccess(bool isPublic, QUuid file);

    static Task<std::shared_ptr<LibraryDownload>> download(LibraryFile file, Session session);
    /// A copy to be sent, which belongs to whoever asked for it. Throws what to tell the person.
    static Task<Attachment> attachment(LibraryFile file, Session session);

private:
    Task<> read(bool older);
    void accept(LibraryPage page, const std::optional<QString>& asked);
    void apply(const FileVisibility& visibility, const QUuid& file);

    std::optional<QString> cursor;
    /// Where older pages began: the same place again would never come to an end.
    QSet<QString> passed;
    bool failedOnOlder = false;
    int newest = 0;
};
