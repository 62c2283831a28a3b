#pragma once

#include "MarkdownDocument.h"

#include <QVariantList>

struct StyledText;

/// Returns the parts of a message's bubble for `MessageMarkdown`, from top to bottom. Adjacent blocks of text
/// become one part, so that they can be selected together. If there are no parts or too many, the text is
/// shown without formatting.
QVariantList markdownParts(const MarkdownDocument& document, const QString& text);
/// Returns the single part for a text that needs no parsing.
QVariantList textParts(const StyledText& text);
