#pragma once

#include <QString>
#include <functional>
#include <optional>

/// What this computer keeps of an account beside its sign-in, and what goes when that is signed out. Whoever
/// keeps something says so next to it:
///
///     const LocalData stars([](const QString& account) { Defaults::standard().remove(keyOf(account)); });
class LocalData {
public:
    using Removal = std::function<void(const QString& account)>;

    /// The person is shown the sentence, which is still to be translated, when the removal throws.
    explicit LocalData(Removal removal, const char* problem = "");

    /// Deletes all of it. Gives the sentence to show when something could not be deleted.
    static std::optional<QString> remove(const QString& account);
};
