#pragma once

#include <QByteArray>
#include <QString>
#include <map>

/// The readable entries of a damaged file of `KeyValueStore`. SQLite only reads such a file up to the damage,
/// and nothing at all if the first page is damaged. So this reads each page separately.
struct RecoveredEntries {
    /// Whether a page has lost the number of its entries. SQLite would think that it is empty, and overwrite
    /// it.
    static bool areHidden(const QString& file);

    explicit RecoveredEntries(const QString& file);

    std::map<QString, QByteArray> values;
    /// Whether no entry is missing.
    bool complete = true;
};
