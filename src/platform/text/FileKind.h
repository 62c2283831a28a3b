#pragma once

#include <QString>

/// What a media type stands for, as far as it matters for files that come from others.
namespace FileKind {

/// Pictures, sound, videos, plain text, PDF and office documents: nothing of them is run by being opened.
bool isHarmless(const QString& mediaType);
/// A picture or sound that this program can't show or play. Drawings are among them: they can name other
/// files and run scripts.
bool needsOtherProgram(const QString& mediaType);
/// Whether a file without an extension may get that of the type.
bool mayName(const QString& mediaType);

} // namespace FileKind
