#pragma once

#include <QString>
#include <QUrl>

/// Whoever writes a link chooses words of any kind for an address of any kind.
namespace LinkWords {

/// Whether the words name another place than the one that the links lead to; several stand side by side and
/// are read as one.
bool mislead(const QString& words, const QList<QUrl>& links);
/// Whether the address itself reads like that of another site: "bank.com" can have a Russian "a" in it, or
/// stand for a name to sign in with, as in "https://bank.com@evil.example".
bool imitates(const QUrl& link);
/// Words that are true of any link.
QString placeOf(const QUrl& link);
/// The address for whoever wants to see it; empty when the words are the address.
QString addressBehind(const QString& words, const QUrl& link);

} // namespace LinkWords
