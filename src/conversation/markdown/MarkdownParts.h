#pragma once

#include "MarkdownDocument.h"

#include <QVariantList>

struct StyledText;

/// The pieces that a message's bubble is made of, from top to bottom, as `MessageMarkdown` takes them. Blocks
/// of text that follow each other are one piece, so that they can be selected together. A document without
/// blocks, and one with too many pieces, shows the text itself.
QVariantList markdownParts(const MarkdownDocument& document, const QString& text);
/// The same for a text that is ready.
QVariantList textParts(const StyledText& text);
