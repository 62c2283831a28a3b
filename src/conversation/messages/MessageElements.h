#pragma once

#include <QVariantList>

class MessageDocuments;
struct ChatMessage;

/// What a message consists of, from top to bottom, as `MessageContent` takes it: its text, pictures, files.
/// What has no view of its own shows its text. There is always something.
QVariantList messageElements(const ChatMessage& message, bool own, MessageDocuments& documents);

/// Text in a bubble, as it stands.
QVariantMap plainBubble(const QString& text);
