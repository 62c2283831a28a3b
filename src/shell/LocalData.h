#pragma once

#include <QString>
#include <optional>

/// What this computer keeps of an account beside its sign-in.
namespace LocalData {

/// Deletes all of it. Gives the sentence to show when something could not be deleted.
std::optional<QString> remove(const QString& account);

} // namespace LocalData
