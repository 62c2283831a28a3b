#pragma once

#include <QString>

class RecentChats;

/// A temporary file for a download, on the same disk as the account's media. It is deleted with this object,
/// or after a crash at the next start of the program.
class IncomingFile {
public:
    explicit IncomingFile(const RecentChats& account);
    ~IncomingFile();
    IncomingFile(const IncomingFile&) = delete;

    const QString path;
};
