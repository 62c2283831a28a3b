#include "TextPieces.h"

#include <QTextBoundaryFinder>
#include <algorithm>

namespace {

constexpr qsizetype maxLetters = 1500;
constexpr int maxLines = 80;

bool endsLine(QChar letter) {
    return letter == u'\n' || letter == QChar::LineSeparator || letter == QChar::ParagraphSeparator;
}

/// Where a piece ends within a run of text, and where the next one begins.
struct Cut {
    qsizetype end;
    qsizetype next;
    TextPiece::Join join;
};

/// Returns the last position up to `end` that isn't within a character as people see it.
qsizetype letterBefore(const QString& text, qsizetype from, qsizetype end) {
    constexpr qsizetype maxLetterLength = 100;
    const auto start = std::max(from, end - maxLetterLength);
    QTextBoundaryFinder letters(QTextBoundaryFinder::Grapheme, text.constData() + start,
                                std::min(end + maxLetterLength, text.size()) - start);
    letters.setPosition(end - start);
    const auto found = letters.isAtBoundary() ? end : start + letters.toPreviousBoundary();
    return found > start ? found : end;
}

/// Returns nothing if the rest of the run fits into the piece.
std::optional<Cut> cutOf(const QString& text, qsizetype from, qsizetype letters, int lines) {
    using Join = TextPiece::Join;
    auto end = from;
    while (end < text.size() && letters > 0)
        letters -= StyledText::layoutCost(QStringView(text).sliced(end++, 1));
    std::optional<qsizetype> line, word;
    for (auto place = from; place < end; ++place) {
        if (endsLine(text[place])) {
            line = place;
            if (--lines <= 0)
                return Cut{place, place + 1, Join::line};
        } else if (text[place].isSpace()) {
            word = place + 1;
        }
    }
    if (end == text.size())
        return std::nullopt;
    const auto half = from + (end - from) / 2;
    if (line && *line >= half)
        return Cut{*line, *line + 1, Join::line};
    const auto cut = word && *word > half ? *word : letterBefore(text, from, end);
    return Cut{cut, cut, Join::none};
}

class Cutter {
public:
    void add(const StyledText::Paragraph& paragraph) {
        if (letters >= maxLetters / 2 || lines >= maxLines / 2)
            begin(TextPiece::Join::paragraph);
        auto part = paragraph;
        part.runs.clear();
        for (const auto& run : paragraph.runs) {
            qsizetype place = 0;
            while (const auto cut = cutOf(run.text, place, std::max(maxLetters - letters, maxLetters / 4),
                                          maxLines - lines)) {
                append(part, run, place, cut->end);
                end(part, cut->join);
                place = cut->next;
            }
            append(part, run, place, run.text.size());
            if (letters >= maxLetters && &run != &paragraph.runs.back())
                end(part, TextPiece::Join::none);
        }
        pieces.back().text.paragraphs.push_back(std::move(part));
        ++lines;
    }

    std::vector<TextPiece> pieces{1};

private:
    /// Ends the piece within a paragraph, which continues in the next piece.
    void end(StyledText::Paragraph& part, TextPiece::Join join) {
        pieces.back().text.paragraphs.push_back(part);
        part.runs.clear();
        part.continuesItem = true;
        begin(join);
    }

    void begin(TextPiece::Join join) {
        pieces.push_back({.join = join});
        letters = 0;
        lines = 0;
    }

    void append(StyledText::Paragraph& part, const MarkdownInline& run, qsizetype from, qsizetype to) {
        if (from >= to)
            return;
        auto piece = run;
        piece.text = run.text.sliced(from, to - from);
        letters += StyledText::layoutCost(piece.text);
        lines += int(std::ranges::count_if(piece.text, endsLine));
        part.runs.push_back(std::move(piece));
    }

    qsizetype letters = 0;
    int lines = 0;
};

} // namespace

std::vector<TextPiece> piecesOf(const StyledText& text) {
    Cutter cutter;
    for (const auto& paragraph : text.paragraphs)
        cutter.add(paragraph);
    return std::move(cutter.pieces);
}
