#pragma once

#include "Chat.h"
#include "Session.h"

class ChatStore;

/// The chats with a draft, or with a message that couldn't be sent.
namespace UnsentChats {

/// Whether a message couldn't be sent, or an unsent one is left from an earlier run.
bool hasFailedSend(const ChatStore& store, const QString& chat);

/// The unsent message as a single line; absent if there is none or it can't be read.
std::optional<QString> failedPreview(const ChatStore& store, const QString& chat);

/// The saved draft of a chat as a single line.
std::optional<QString> draftPreview(const QString& account, const QString& chat);

/// The chats with unsent messages among the given rows and the open chats. Chats with a failed message come
/// first. Chats in `staying` are included even if everything has been sent.
QList<Chat> rows(QList<Chat> rows, const QList<Chat>& older, const ChatStore& store,
                 const QStringList& staying = {});

/// Loads the rows of chats with drafts or queued messages that the inbox hasn't loaded. Chats that are no
/// longer available are included if they have a draft.
Task<QList<Chat>> older(Session session);

/// Loads the rows of all chats with queued messages.
Task<QList<Chat>> queued(Session session);

} // namespace UnsentChats
