#pragma once

#include "Account.h"
#include "Files.h"
#include "Secrets.h"

/// Keeps all sign-ins as one document in one item of the desktop's secrets, and nowhere else.
class TokenManager {
public:
    explicit TokenManager(const QString& service = bundleIdentifier)
        : item(service, "session") {}

    /// None when nothing was ever saved.
    Task<std::optional<SavedSessions>> load() const;
    /// An empty list deletes the item.
    Task<> save(SavedSessions sessions, SecretWriting options = {}) const;
    Task<> clear() const { return item.remove(); }

private:
    SecretItem item;
};
