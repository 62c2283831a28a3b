#pragma once

#include <QVariantList>

class MessageDocuments;
struct ShownMessage;

/// What a message consists of, from top to bottom, as `MessageContent` takes it: its words, and what features
/// make of the rest. What has no view of its own shows its text. There is always something.
QVariantList messageElements(const ShownMessage& shown, MessageDocuments& documents);

/// The pieces of a text with marks of style, as `MessageMarkdown` takes them.
QVariantList styledParts(const QString& text, MessageDocuments& documents);

/// Text in a bubble, as it stands.
QVariantMap plainBubble(const QString& text);
