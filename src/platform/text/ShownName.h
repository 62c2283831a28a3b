#pragma once

#include <QString>

/// Returns a text as a single line, without control characters and other invisible ones.
QString visibleText(const QString& text);

/// Cleans up a name that somebody else chose for a person, a chat or a file, so that it can be shown beside
/// other texts. Returns a single line without control characters, and without marks that would reverse the
/// text beside it or make "exe.pdf" out of "fdp.exe". Cuts off the end of names that are longer than any real
/// one. Returns an empty text if nothing visible is left.
QString shownName(const QString& name);

/// Embeds a name or text in a line. If it is right-to-left, it doesn't change the direction of the rest.
QString inSentence(const QString& text);
/// Joins a name and what that person says, such as "Maya: Hello".
QString nameAndText(const QString& name, const QString& sign, const QString& text);
