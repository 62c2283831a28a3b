#pragma once

#include "Account.h"
#include "Files.h"
#include "Secrets.h"

/// Stores all sign-ins as a single document in the desktop's keyring, and nowhere else.
class TokenManager {
public:
    explicit TokenManager(const QString& service = bundleIdentifier)
        : item(service, "session") {}

    /// Returns nothing if no sign-in was ever saved.
    Task<std::optional<SavedSessions>> load() const;
    /// An empty list deletes the item.
    Task<> save(SavedSessions sessions, SecretWriting options = {}) const;
    Task<> clear() const { return item.remove(); }

private:
    SecretItem item;
};
