#pragma once

#include "FoldedText.h"

struct ChatMessage;

bool searchable(const ChatMessage& message);
/// The text that is shown for a search result: the preview, or the spoken words of a call.
QString foundText(const ChatMessage& message);
/// The text that is searched: `foundText` and the names of attached files.
QString searchText(const ChatMessage& message);
