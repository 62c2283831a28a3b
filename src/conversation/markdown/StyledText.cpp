#include "StyledText.h"

#include "LinkDetector.h"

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

#include "moc_StyledText.cpp"
