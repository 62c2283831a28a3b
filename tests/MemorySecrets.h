#pragma once

#include "Clock.h"
#include "Secrets.h"

#include <map>

/// Keeps secrets in memory, for tests. It is the current store as long as it exists. If `failure` is set, all
/// operations fail with it.
class MemorySecrets final : public SecretStore {
public:
    MemorySecrets();
    ~MemorySecrets() override;

    std::map<SecretItem, QByteArray> items;
    std::optional<SecretsFailure::Reason> failure;
    /// How often the user was asked to unlock the store, and refused.
    int refusals = 0;
    /// The delay of all answers. `items` changes immediately.
    Clock::duration delay{0};

    Task<std::optional<QByteArray>> read(SecretItem item) override;
    Task<> write(SecretItem item, QByteArray data, SecretWriting options) override;
    Task<> remove(SecretItem item) override;

private:
    Task<> answer(std::optional<SecretsFailure::Reason> failure) const;

    SecretStore& previous;
};
