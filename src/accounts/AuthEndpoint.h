#pragma once

#include "Endpoint.h"

/// The service's sign-in routes.
namespace AuthEndpoint {

Endpoint requestCode(const QString& email);
Endpoint login(const QString& email, const QString& code);
Endpoint refreshToken(const QString& token);
Endpoint qrStart();
Endpoint qrStatus(const QString& id);
Endpoint me();

} // namespace AuthEndpoint
