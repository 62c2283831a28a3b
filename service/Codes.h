#pragma once

#include <QString>
#include <chrono>

class Service;

namespace service {

class World;

constexpr std::chrono::seconds codeLifetime{600};

/// Refuses what is no e-mail address, or several.
void checkMailAddress(const QString& address);

/// Sends six digits to an address. They prove what the id stands for.
void sendCode(Service& service, const QString& id, const QString& address);

/// Whether this is the code that was sent last, which then serves no more. Refuses to look at any for a while
/// after several wrong ones: new codes can be asked for without end.
bool useCode(World& world, const QString& id, const QString& code);

} // namespace service
