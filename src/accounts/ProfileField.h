#pragma once

#include <QString>
#include <optional>

/// The texts of a profile that a person can change, and their rules.
namespace ProfileField {

enum Field { name, username, bio, tickle };

/// The form that is sent to the service.
QString normalized(Field field, const QString& value);
/// As the rules count it: a bio by its code points, other texts as a person sees them.
int length(Field field, const QString& value);
/// What is wrong with the value; none when it can be sent.
std::optional<QString> validation(Field field, const QString& value);

} // namespace ProfileField
