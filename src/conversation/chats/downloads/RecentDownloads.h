#pragma once

#include "Session.h"

class RecentChats;

/// The downloads in an account's cache: how long they live, and that they don't fill the disk.
class RecentDownloads : public SessionPart {
public:
    using SessionPart::SessionPart;

    /// Deletes downloads that have grown too many, soon and only once for many calls.
    void scheduleTrim();

    using Account = std::shared_ptr<const RecentChats>;
    /// Deletes the oldest downloads that can be fetched again until no more than this many bytes are left.
    static Task<> trim(Account account, qint64 limit);
    /// Brings what files of one chat's media folder say of their lifetimes up to its messages.
    static Task<> reconcile(Account account, QStringList files, QString folder);

private:
    RunningTask trimming;
};
