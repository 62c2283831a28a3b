#pragma once

#include <QString>
#include <QUrl>

/// Detects links whose text suggests another address than the real one.
namespace LinkWords {

/// Returns whether the text names another site than the links lead to. There may be several links, because
/// people read the texts of adjacent links as one.
bool isMisleading(const QString& words, const QList<QUrl>& links);
/// Returns whether the address looks like that of another site: "bank.com" may contain a Cyrillic "a", or be
/// a user name, as in "https://bank.com@evil.example".
bool imitates(const QUrl& link);
/// Returns a text for the link that can't mislead: its address, without the query.
QString placeOf(const QUrl& link);
/// Returns the whole address for a tooltip, or empty if `words` is the address.
QString hiddenAddress(const QString& words, const QUrl& link);

} // namespace LinkWords
