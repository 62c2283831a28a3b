#pragma once

#include <QString>
#include <vector>

struct TextMark {
    qsizetype start;
    qsizetype length;
    bool operator==(const TextMark&) const = default;
};

/// Returns the places in a text that match a search, ignoring case and accents, so that results can highlight
/// them. Several words are searched as one phrase.
std::vector<TextMark> searchHighlight(const QString& text, const QString& query);
