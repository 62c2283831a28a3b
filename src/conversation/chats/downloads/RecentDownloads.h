#pragma once

#include "Session.h"

class RecentChats;

/// Limits the size of an account's downloads, and stores how long they can be downloaded again.
class RecentDownloads : public SessionPart {
public:
    using SessionPart::SessionPart;

    /// Deletes old downloads soon if there are too many. Several calls in a row are combined.
    void scheduleTrim();

    using Account = std::shared_ptr<const RecentChats>;
    /// Deletes the oldest downloads until at most this many bytes are left. Files that can't be downloaded
    /// again are kept.
    static Task<> trim(Account account, qint64 limit);
    /// Updates the stored deadlines of files in a chat's media folder from the chat's messages.
    static Task<> reconcile(Account account, QStringList files, QString folder);

private:
    RunningTask trimming;
};
