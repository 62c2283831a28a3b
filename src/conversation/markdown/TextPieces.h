#pragma once

#include "StyledText.h"

/// A part of a long text, small enough to be laid out in no time.
struct TextPiece {
    /// What parts it from the piece before.
    enum class Join { paragraph, line, none };

    StyledText text;
    Join join = Join::paragraph;
};

/// They end where paragraphs or lines do, or else between words.
std::vector<TextPiece> piecesOf(const StyledText& text);
