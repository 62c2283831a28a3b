#pragma once

#include <QString>

/// A name that somebody else chose for a person, a chat or a file, as it may stand among other texts: one
/// line, without control characters, and without marks that would turn round what stands beside it or make
/// "exe.pdf" out of "fdp.exe". Empty when nothing is left to see.
QString shownName(const QString& name);
