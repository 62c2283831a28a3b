#pragma once

#include "MessageFeature.h"

class MessageDocuments;

/// What stands in the place of a bubble. Its text is empty for most messages: they have one.
MessageFeature::Line messageLine(const ShownMessage& shown);

/// What a message consists of, from top to bottom, as `MessageContent` takes it: its words, and what features
/// make of the rest. What has no view of its own shows its text. There is always something.
QVariantList messageElements(const ShownMessage& shown, MessageDocuments& documents);

/// The pieces of a text as it stands, but for its faces, as `MessageMarkdown` takes them.
QVariantList plainParts(const QString& text);
/// The same with its marks of style.
QVariantList styledParts(const QString& text, MessageDocuments& documents);
/// What screen readers say of such a text.
QString spokenText(const QString& text, MessageDocuments& documents);

/// What screen readers say of the message's row, without the marks that only the eye needs. `author` is who
/// wrote it, `line` the text of `messageLine`.
QString spokenRow(const ShownMessage& shown, const QString& author, const QString& line);

/// Text in a bubble, as it stands.
QVariantMap plainBubble(const QString& text);

/// The most that a bubble takes of a list that is so wide.
int widthLimit(int paneWidth);
