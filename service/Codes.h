#pragma once

#include <QString>
#include <chrono>

class Service;

namespace service {

class World;

constexpr std::chrono::seconds codeLifetime{600};

/// Throws a `Refusal` unless the text is a single email address.
void checkMailAddress(const QString& address);

/// Sends a code of six digits to an address. `id` identifies what the code is for.
void sendCode(Service& service, const QString& id, const QString& address);

/// Returns whether this is the last code that was sent, and invalidates it if so. After several wrong codes,
/// throws a `Refusal` for a while. Since anyone can request new codes again and again, one could otherwise be
/// guessed.
bool useCode(World& world, const QString& id, const QString& code);

} // namespace service
