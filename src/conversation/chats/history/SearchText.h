#pragma once

#include "FoldedText.h"

struct ChatMessage;

/// Whether a message may be found by a search at all.
bool searchable(const ChatMessage& message);
/// What a message shows where it was found: the preview or, of a call, the words that were said.
QString foundText(const ChatMessage& message);
/// What a search looks at: that text and the names of attached files.
QString searchText(const ChatMessage& message);
