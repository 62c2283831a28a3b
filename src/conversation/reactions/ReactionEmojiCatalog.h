#pragma once

#include <QString>
#include <span>
#include <vector>

struct ReactionEmojiItem {
    const char* emoji;
    /// Names and uses, in lower case.
    const char* keywords;
};

/// The emoji that the program offers, for reactions and for messages.
struct ReactionEmojiCatalog {
    static std::span<const ReactionEmojiItem> all();
    /// Returns the emoji that match every word of the query, or all if it is empty.
    static std::vector<ReactionEmojiItem> items(const QString& query);
};
