#pragma once

#include <QByteArray>
#include <QString>
#include <map>

/// The log beside an SQLite file, after the program has ended. SQLite reads it up to the first damage, and
/// ignores the rest without an error.
class WriteAheadLog {
public:
    static constexpr qsizetype pageSize = 4096;

    /// The file must not be open in this process, because reading the index releases its locks.
    explicit WriteAheadLog(const QString& file);

    /// The newest intact pages, by their numbers.
    std::map<quint32, QByteArray> pages;
    /// Whether SQLite would lose committed changes.
    bool isBroken = false;
    /// Whether `pages` contains all committed changes.
    bool isComplete = true;
};
