#include "MemorySecrets.h"

MemorySecrets::MemorySecrets()
    : previous(setCurrent(*this)) {}

MemorySecrets::~MemorySecrets() {
    setCurrent(previous);
}

Task<std::optional<QByteArray>> MemorySecrets::read(SecretItem item) {
    const auto found = items.find(item);
    const auto content = found == items.end() ? std::nullopt : std::optional(found->second);
    co_await answer(failure);
    co_return content;
}

Task<> MemorySecrets::write(SecretItem item, QByteArray data, SecretWriting options) {
    if (failure && options.asks)
        ++refusals;
    if (!failure)
        items.insert_or_assign(std::move(item), std::move(data));
    co_await answer(failure);
}

Task<> MemorySecrets::remove(SecretItem item) {
    if (!failure)
        items.erase(item);
    co_await answer(failure);
}

Task<> MemorySecrets::answer(std::optional<SecretsFailure::Reason> failure) const {
    if (delay > 0s)
        co_await sleepFor(delay);
    if (failure)
        throw SecretsFailure(*failure);
}
