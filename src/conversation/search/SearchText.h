#pragma once

#include <QString>

struct ChatMessage;

/// Whether a message may be found by a search at all.
bool searchable(const ChatMessage& message);
/// What a search looks at: the preview and the names of attached files.
QString searchText(const ChatMessage& message);
/// Without differences of case, accents and width, in any script.
QString foldedForSearch(const QString& text);
