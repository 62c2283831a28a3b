#pragma once

#include "ChatStore.h"
#include "Outgoing.h"
#include "UserInput.h"

/// Sends something to a chat, and then opens the chat in the main window, unless the person has done
/// something else since `userAction` was created. The draft of the chat isn't sent. Errors can be shown to
/// the person.
void sendToChat(ChatStore& store, const QString& chat, std::vector<Outgoing> message,
                const UserAction& userAction = {});
