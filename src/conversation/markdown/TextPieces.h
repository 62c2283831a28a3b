#pragma once

#include "StyledText.h"

/// A part of a long text, small enough to be laid out quickly.
struct TextPiece {
    /// What separates this piece from the previous one.
    enum class Join { paragraph, line, none };

    StyledText text;
    Join join = Join::paragraph;
};

/// Splits a text between paragraphs or lines if possible, or else between words.
std::vector<TextPiece> piecesOf(const StyledText& text);
