#include "SearchHighlight.h"

#include "FoldedText.h"

#include <QTextBoundaryFinder>
#include <algorithm>

namespace {

/// A text in the form that is searched, with the original position of each letter.
struct Folded {
    struct Letter {
        /// The position in the folded text.
        qsizetype place;
        /// The position in the original text.
        qsizetype start;
    };

    QString text;
    /// An additional element at the end contains the lengths of both texts.
    std::vector<Letter> letters;
};

Folded folded(const QString& text) {
    Folded folded;
    QTextBoundaryFinder finder(QTextBoundaryFinder::Grapheme, text);
    qsizetype start = 0;
    while (start < text.size()) {
        const auto end = finder.toNextBoundary();
        folded.letters.push_back({folded.text.size(), start});
        // Ignore the invisible marks around phone numbers.
        if (text[start].category() != QChar::Other_Format)
            folded.text += foldedForSearch(text.sliced(start, end - start));
        start = end;
    }
    folded.letters.push_back({folded.text.size(), start});
    return folded;
}

} // namespace

std::vector<TextMark> searchHighlight(const QString& text, const QString& query) {
    const auto wanted = foldedForSearch(query.trimmed());
    std::vector<TextMark> marks;
    if (wanted.isEmpty() || text.isEmpty())
        return marks;
    const auto [plain, letters] = folded(text);
    for (auto found = plain.indexOf(wanted); found >= 0;) {
        // Highlight whole letters, even if folding has turned one into several.
        const auto first = std::ranges::upper_bound(letters, found, std::less(), &Folded::Letter::place) - 1;
        const auto last =
            std::ranges::lower_bound(letters, found + wanted.size(), std::less(), &Folded::Letter::place);
        marks.push_back({first->start, last->start - first->start});
        found = plain.indexOf(wanted, last->place);
    }
    return marks;
}
