#pragma once

class Session;

/// Begins what works unseen for a signed-in account. All other parts of a session are made by who asks for
/// them first.
void startFeatures(const Session& session);
