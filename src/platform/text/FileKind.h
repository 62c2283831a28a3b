#pragma once

#include <QString>

/// Checks the media types of files from other people.
namespace FileKind {

/// Whether opening such a file never runs anything: pictures, sound, videos, plain text, PDF and office
/// documents.
bool isHarmless(const QString& mediaType);
/// Whether this program can't show or play such a picture or sound. That includes SVG, which can refer to
/// other files and contain scripts.
bool needsOtherProgram(const QString& mediaType);
/// Whether a file without an extension may get the usual one for this type.
bool mayName(const QString& mediaType);

} // namespace FileKind
