#pragma once

class QHostAddress;

/// Whether the address is on the internet, and not on this computer or in its network.
bool isPublicAddress(const QHostAddress& address);
