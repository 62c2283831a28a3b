#pragma once

#include <QString>
#include <vector>

struct TextMark {
    qsizetype start;
    qsizetype length;
    bool operator==(const TextMark&) const = default;
};

/// Where the searched words stand in a text, whatever their case and accents: a row of results shows why it
/// is there. Several words are looked for as one phrase.
std::vector<TextMark> searchHighlight(const QString& text, const QString& query);
