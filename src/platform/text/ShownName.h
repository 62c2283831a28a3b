#pragma once

#include <QString>

/// A name that somebody else chose for a person, a chat or a file, as it may stand among other texts: one
/// line, without control characters, and without marks that would turn round what stands beside it or make
/// "exe.pdf" out of "fdp.exe". Empty when nothing is left to see.
QString shownName(const QString& name);

/// The name or text as a part of a line: a Hebrew or Arabic one turns nothing around but itself.
QString inSentence(const QString& text);
/// Who says something, and what.
QString nameAndText(const QString& name, const QString& sign, const QString& text);
