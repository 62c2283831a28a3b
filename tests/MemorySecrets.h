#pragma once

#include "Clock.h"
#include "Secrets.h"

#include <map>

/// Secrets for tests: the current store while it exists. Each operation fails with `failure` when there is
/// one.
class MemorySecrets final : public SecretStore {
public:
    MemorySecrets();
    ~MemorySecrets() override;

    std::map<SecretItem, QByteArray> items;
    std::optional<SecretsFailure::Reason> failure;
    /// How often the person was asked to open them, and refused.
    int refusals = 0;
    /// How long an answer takes. Items change at once.
    Clock::duration delay{0};

    Task<std::optional<QByteArray>> read(SecretItem item) override;
    Task<> write(SecretItem item, QByteArray data, SecretWriting options) override;
    Task<> remove(SecretItem item) override;

private:
    Task<> answer(std::optional<SecretsFailure::Reason> failure) const;

    SecretStore& previous;
};
