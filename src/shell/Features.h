#pragma once

class Session;

/// Starts the features that work in the background for a signed-in account. All other parts of a session are
/// created on first use.
void startFeatures(const Session& session);
