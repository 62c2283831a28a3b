#pragma once

#include <QString>
#include <span>
#include <vector>

struct ReactionEmojiItem {
    const char* emoji;
    /// What it is called and used for, in lower-case words.
    const char* keywords;
};

/// The emoji that the program offers, for reactions and for messages.
struct ReactionEmojiCatalog {
    static std::span<const ReactionEmojiItem> all();
    /// Those that match every word; all for an empty query.
    static std::vector<ReactionEmojiItem> items(const QString& query);
};
