#pragma once

#include "Chat.h"
#include "Session.h"

#include <QSet>

/// The rows of chats that may stand further down in the inbox than it has been loaded. Those that are not in
/// it are missing from the result.
Task<QList<Chat>> lookupInboxRows(Session session, QSet<QString> ids);
