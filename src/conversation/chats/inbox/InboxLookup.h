#pragma once

#include "Chat.h"
#include "Session.h"

#include <QSet>

/// Loads the rows of chats that may be further down in the inbox than the loaded pages. Chats that aren't
/// part of the inbox are missing in the result.
Task<QList<Chat>> lookupInboxRows(Session session, QSet<QString> ids);
