#pragma once

#include "Connector.h"

/// Comes from the browser after a sign-in to a connector.
bool isConnectorCallback(const QUrl& address);

/// Shows where to sign in to a connector, in the person's own browser, and waits for the address that comes
/// back. Nobody tells when they close the page there: whoever waits has to offer a way out. Empty when there
/// is no browser.
Task<QString> signInWithBrowser(Connector::Authorization authorization);
