#pragma once

#include <QByteArray>
#include <QString>
#include <map>

/// What a damaged file of `Defaults` still holds. SQLite reads such a file only up to the damage, and nothing
/// of one whose first page is broken: so every page is looked at by itself.
struct SalvagedEntries {
    /// SQLite takes a page whose count of entries was lost for an empty one, and writes over it.
    static bool areHidden(const QString& file);

    explicit SalvagedEntries(const QString& file);

    std::map<QString, QByteArray> values;
    /// Nothing is missing.
    bool complete = true;
};
