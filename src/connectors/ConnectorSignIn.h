#pragma once

#include "Connector.h"

/// Returns whether a browser opens this address after the sign-in to a connector.
bool isConnectorCallback(const QUrl& address);

/// Opens the page for signing in to a connector in the web browser, and waits for the address that it leads
/// back to. Returns an empty text if there is no browser. The caller has to offer a way to cancel, because
/// nothing happens if the page is closed.
Task<QString> signInWithBrowser(Connector::Authorization authorization);
