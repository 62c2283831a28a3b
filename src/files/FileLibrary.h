#pragma once

#include "LibraryFile.h"
#include "MacSession.h"
#include "Observed.h"

struct Attachment;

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
    explicit FileLibrary(MacSession session)
        : session(std::move(session)) {}

    const MacSession session;
    /// The newest first.
    QProperty<std::vector<LibraryFile>> files;

    /// The newest ones, or those before the oldest that is known. It never fails: see `error`.
    Task<> load(bool older);
    /// What has failed last.
    Task<> retry() { return load(failedOnOlder); }

    /// A copy to be sent, which belongs to whoever asked for it. Throws what to tell the person.
    static Task<Attachment> attachment(LibraryFile file, MacSession session);

private:
    void accept(LibraryPage page, bool older);

    std::optional<QString> cursor;
    bool failedOnOlder = false;
};
