#pragma once

#include <QVariantList>

class MessageDocuments;
struct ChatMessage;
struct ForwardedHistory;

/// What a message consists of, from top to bottom, as `MessageContent` takes it: its text, pictures, files.
/// What has no view of its own shows its text. There is always something. For `attachments` see
/// `mediaElements`; `question` is the card of what the message asks, where it does.
QVariantList messageElements(const ChatMessage& message, bool own, MessageDocuments& documents,
                             QVariantList attachments, const QVariantMap& question = {});

/// Messages that were forwarded as one.
QVariantMap historyElement(const ForwardedHistory& history);

/// Text in a bubble, as it stands.
QVariantMap plainBubble(const QString& text);
