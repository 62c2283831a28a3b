#pragma once

#include "ChatStore.h"
#include "Hands.h"
#include "Outgoing.h"

/// Sends what was chosen elsewhere into a chat, which the main window then shows, unless the person has gone
/// on since they wished for it. What is written there stays alone. Throws what to tell the person when it
/// can't be sent.
void sendToChat(ChatStore& store, const QString& chat, std::vector<Outgoing> message, const Wish& wish = {});
