#pragma once

#include <QString>

class RecentChats;

/// Room for a file that is on its way into an account's media. It lies beside them, on the same disk, and is
/// gone when nobody needs it any longer: at the latest when the program starts again.
class IncomingFile {
public:
    explicit IncomingFile(const RecentChats& account);
    ~IncomingFile();
    IncomingFile(const IncomingFile&) = delete;

    const QString path;
};
