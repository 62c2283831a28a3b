#pragma once

class AppStateViewModel;
class MacSession;

/// Begins what works unseen for a signed-in account. All other parts of a session are made by who asks for
/// them first.
void startFeatures(const MacSession& session);

/// Waits a moment for the saved sign-ins: then the chats are read from the disk while the windows are made.
void awaitSession(AppStateViewModel& model);
