#pragma once

#include <QString>

namespace service {

/// Translates the foreign-language messages of the sample world to English or German. Returns other texts
/// unchanged if the language is English, otherwise an empty text.
QString translated(const QString& text, const QString& language);

} // namespace service
