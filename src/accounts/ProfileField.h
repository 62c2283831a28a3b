#pragma once

#include <QString>
#include <optional>

/// The texts of a profile that a person can change, and their rules.
namespace ProfileField {

enum Field { name, username, bio, tickle };

/// Returns the text as it is sent to the service.
QString normalized(Field field, const QString& value);
/// Returns the number of code points in a bio, or of visible characters in other texts.
int length(Field field, const QString& value);
/// Returns what is wrong with the value, or nothing if it is valid.
std::optional<QString> validation(Field field, const QString& value);

} // namespace ProfileField
