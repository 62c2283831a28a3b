#pragma once

#include <QStringList>
#include <QUuid>
#include <functional>

/// What another program shares.
struct SharedThings {
    QString text;
    /// Paths of files, and addresses of files or of the web.
    QStringList items;
};

/// Creates a package that Vyn OS can open, and deletes packages that are more than a day old. Throws if
/// something can't be shared, and `Interrupted` if `isWanted` returns false; no package is left then. Blocks
/// while it copies files.
QUuid stageShare(
    const SharedThings& things, const QString& container,
    const std::function<bool()>& isWanted = [] { return true; });
