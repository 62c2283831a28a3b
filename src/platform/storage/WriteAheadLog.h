#pragma once

#include <QByteArray>
#include <QString>
#include <map>

/// The log beside an SQLite file, as the end of the program has left it. SQLite reads it up to the first
/// damage, and goes on without the rest as if that had never been written.
class WriteAheadLog {
public:
    static constexpr qsizetype pageSize = 4096;

    /// For a file that is not open in this program: looking at the index lets go of its locks.
    explicit WriteAheadLog(const QString& file);

    /// The newest sound ones, by their numbers.
    std::map<quint32, QByteArray> pages;
    /// SQLite would leave out what had been written for good.
    bool isBroken = false;
    /// Nothing of that is missing from the pages.
    bool isComplete = true;
};
