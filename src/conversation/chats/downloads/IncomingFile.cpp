#include "IncomingFile.h"

#include "Files.h"
#include "RecentChats.h"

#include <QDir>
#include <QFile>
#include <QSet>
#include <QUuid>

namespace {

/// A folder for this run of the program. Deletes the incomplete files of earlier runs.
QString folderOf(const RecentChats& account) {
    static const auto run = QUuid::createUuid().toString(QUuid::Id128);
    static QSet<QString> tidied;
    const auto all = account.directory + "/Incoming";
    if (!tidied.contains(all)) {
        tidied.insert(all);
        for (const auto& left : QDir(all).entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot))
            if (left != run)
                Files::remove(all + '/' + left);
    }
    Files::makeFolder(all + '/' + run);
    return all + '/' + run;
}

} // namespace

IncomingFile::IncomingFile(const RecentChats& account)
    : path(folderOf(account) + '/' + QUuid::createUuid().toString(QUuid::Id128)) {}

IncomingFile::~IncomingFile() {
    QFile::remove(path);
}
