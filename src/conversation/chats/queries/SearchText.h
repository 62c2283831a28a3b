#pragma once

#include "FoldedText.h"

struct ChatMessage;

/// Whether a message may be found by a search at all.
bool searchable(const ChatMessage& message);
/// What a search looks at: the preview and the names of attached files.
QString searchText(const ChatMessage& message);
