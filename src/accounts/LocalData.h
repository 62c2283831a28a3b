#pragma once

#include <QString>
#include <functional>
#include <optional>

/// The data that this computer stores for an account in addition to its sign-in. When the person signs out,
/// all of it except the drafts is deleted. When the service ends the session, only copies are deleted:
/// everything else exists nowhere else, and is kept until the account signs in again.
///
/// Small values only need the account's id in their key, between dots. Code that stores files has to register
/// a function that deletes them:
///
///     const LocalData ownSaves([](const QString& account) { Files::remove(folderOf(account)); });
class LocalData {
public:
    using Removal = std::function<void(const QString& account)>;

    enum class Kind {
        original,
        /// The service has the data, too.
        copy
    };

    /// `problem` is the untranslated message that is shown to the person if `removal` throws.
    explicit LocalData(Removal removal, const char* problem = "", Kind kind = Kind::original);

    /// Deletes an account's data, or only data of this kind. If that fails, returns the message to show.
    static std::optional<QString> remove(const QString& account, std::optional<Kind> kind = {});
};
