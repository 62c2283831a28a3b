#include "StyledText.h"

#include "FaceCatalog.h"
#include "LinkDetector.h"

#include <algorithm>

namespace {

/// Estimates the work for laying out and painting a character, compared with a Latin letter.
int costOf(QChar letter) {
    // Emoji are pictures: each is decoded whenever it is measured or painted.
    constexpr int picture = 8;
    // Qt searches many fonts for these letters.
    constexpr int rareLetter = 5;
    static constexpr QChar colourSelector(0xfe0f);
    // Letters of common scripts.
    if (letter < QChar(0x1380))
        return 1;
    if (letter.isSurrogate() || letter == colourSelector || FaceCatalog::face(letter))
        return picture;
    switch (letter.script()) {
    case QChar::Script_Common:
    case QChar::Script_Inherited:
    case QChar::Script_Latin:
    case QChar::Script_Greek:
    case QChar::Script_Cyrillic:
    case QChar::Script_Arabic:
    case QChar::Script_Khmer:
    case QChar::Script_Mongolian:
    case QChar::Script_Han:
    case QChar::Script_Hiragana:
    case QChar::Script_Katakana:
    case QChar::Script_Hangul:
        return 1;
    default:
        return rareLetter;
    }
}

} // namespace

StyledText StyledText::plain(const QString& text) {
    MarkdownInlines runs;
    const auto append = [&](qsizetype from, qsizetype to, const std::optional<QUrl>& link) {
        if (from < to)
            runs.push_back({.text = text.sliced(from, to - from), .link = link});
    };
    qsizetype end = 0;
    for (const auto& link : detectLinks(text)) {
        append(end, link.start, {});
        end = link.start + link.length;
        append(link.start, end, link.url);
    }
    append(end, text.size(), {});
    return {{{.runs = std::move(runs)}}};
}

qsizetype StyledText::layoutCost(QStringView text) {
    qsizetype cost = 0;
    for (const auto letter : text)
        cost += costOf(letter);
    return cost;
}

qsizetype StyledText::layoutCost(const MarkdownInlines& runs) {
    qsizetype cost = 0;
    for (const auto& run : runs)
        cost += layoutCost(run.text);
    return cost;
}

bool StyledText::isLarge() const {
    constexpr qsizetype maxLetters = 10'000;
    constexpr qsizetype maxLines = 1000;
    qsizetype letters = 0;
    auto lines = qsizetype(paragraphs.size());
    for (const auto& paragraph : paragraphs) {
        for (const auto& run : paragraph.runs) {
            letters += layoutCost(run.text);
            if (letters > maxLetters)
                return true;
            lines += run.text.count(u'\n') + run.text.count(QChar::LineSeparator);
        }
    }
    return lines > maxLines;
}

bool StyledText::isRightToLeft() const {
    return !paragraphs.empty() && plainText(paragraphs.front().runs).isRightToLeft();
}

#include "moc_StyledText.cpp"
