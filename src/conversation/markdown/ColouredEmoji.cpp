#include "ColouredEmoji.h"

#include <QTextBoundaryFinder>

namespace {

/// The variation selector for the coloured form.
constexpr QChar selector(0xfe0f);

} // namespace

std::vector<ColouredEmoji> ColouredEmoji::in(const QString& text) {
    std::vector<ColouredEmoji> emoji;
    qsizetype end = text.indexOf(selector);
    if (end < 0)
        return emoji;
    QTextBoundaryFinder characters(QTextBoundaryFinder::Grapheme, text);
    for (; end >= 0; end = text.indexOf(selector, end)) {
        characters.setPosition(end + 1);
        const auto start = characters.toPreviousBoundary();
        end = characters.toNextBoundary();
        emoji.push_back({start, end - start});
    }
    return emoji;
}

QString ColouredEmoji::shown(const QString& text) const {
    auto characters = text.sliced(start, length - 1);
    return characters.remove(selector) + text[start + length - 1];
}
