#pragma once

#include "MessageFeature.h"

class MessageDocuments;

/// Returns the line that a message shows instead of a bubble. Its text is empty for messages with a bubble,
/// which are most.
MessageFeature::Line messageLine(const ShownMessage& shown);

/// Returns the elements of a message for `MessageContent`, from top to bottom: its text, and what features
/// add for everything else. The list is never empty, because messages that can't be shown get a placeholder.
QVariantList messageElements(const ShownMessage& shown, MessageDocuments& documents);

/// Returns the parts of a text for `MessageMarkdown`, with custom emoji, but without formatting.
QVariantList plainParts(const QString& text);
/// Like `plainParts`, but with formatting.
QVariantList styledParts(const QString& text, MessageDocuments& documents);
/// Returns the text for screen readers, without its formatting.
QString spokenText(const QString& text, MessageDocuments& documents);

/// Returns the text of a message's row for screen readers. `author` is the name of the sender, and `line` the
/// text of `messageLine`.
QString spokenRow(const ShownMessage& shown, const QString& author, const QString& line);

/// Returns an element with a bubble that shows the text without formatting.
QVariantMap plainBubble(const QString& text);

/// Returns the maximum width of bubbles in a list of this width.
int widthLimit(int paneWidth);
