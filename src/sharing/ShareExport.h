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

/// Puts it all into a package that Vyn OS can be asked to take, and clears away those that nobody has taken
/// for a day. Throws when something can't be shared, and `Interrupted` once nobody wants it any longer; then
/// there is no package. Takes its time.
QUuid stageShare(
    const SharedThings& things, const QString& container,
    const std::function<bool()>& isWanted = [] { return true; });
