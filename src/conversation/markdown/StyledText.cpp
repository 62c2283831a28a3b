#include "StyledText.h"

#include "LinkDetector.h"

#include <algorithm>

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
    // Emoji are pictures: each is decoded whenever it is measured or painted. Custom ones are private
    // characters.
    constexpr qsizetype picture = 20;
    static constexpr QChar colourSelector(0xfe0f);
    return text.size() + (picture - 1) * std::ranges::count_if(text, [](QChar letter) {
                             return letter.isSurrogate() || letter == colourSelector ||
                                    letter.category() == QChar::Other_PrivateUse;
                         });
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
