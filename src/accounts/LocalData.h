#pragma once

#include <QString>
#include <functional>
#include <optional>

/// What this computer keeps of an account beside its sign-in. All of it goes when the person signs out. When
/// the service ends the session, only copies go: the rest exists nowhere else, and waits for its account to
/// come back. Small values need only the account's id in their key, between dots. Whoever keeps files says so
/// next to them:
///
///     const LocalData ownSaves([](const QString& account) { Files::remove(folderOf(account)); });
class LocalData {
public:
    using Removal = std::function<void(const QString& account)>;

    enum class Kind {
        original,
        /// The service has it, too.
        copy
    };

    /// The person is shown the sentence, which is still to be translated, when the removal throws.
    explicit LocalData(Removal removal, const char* problem = "", Kind kind = Kind::original);

    /// Deletes all of it, or what is of this kind. Gives the sentence to show when something could not be
    /// deleted.
    static std::optional<QString> remove(const QString& account, std::optional<Kind> kind = {});
};
