#pragma once

#include "Chat.h"
#include "Session.h"

class ChatStore;

/// The chats in which something has not been sent: a draft, or a message that failed.
namespace UnsentChats {

/// A send of the chat has failed, or one of an earlier run waits.
bool hasFailedSend(const ChatStore& store, const QString& chat);

/// That one in a line; none where there is none, or it can't be read.
std::optional<QString> failedPreview(const ChatStore& store, const QString& chat);

/// The saved draft of a chat in one line.
std::optional<QString> draftPreview(const QString& account, const QString& chat);

/// Those among the rows, the older rows and the open chats; chats with a failed message come first. Some may
/// stay when all has been sent.
QList<Chat> rows(QList<Chat> rows, const QList<Chat>& older, const ChatStore& store,
                 const QStringList& staying = {});

/// Rows of chats with drafts or queued messages that the inbox has not loaded.
Task<QList<Chat>> older(Session session);

/// Chats with queued messages, wherever they stand in the inbox.
Task<QList<Chat>> queued(Session session);

} // namespace UnsentChats
