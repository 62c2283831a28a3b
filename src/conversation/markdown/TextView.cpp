#include "TextView.h"

#include <QGuiApplication>
#include <algorithm>

void TextView::componentComplete() {
    QQuickItem::componentComplete();
    text.onChange(this, &TextView::write);
    family.onChange(this, &TextView::write);
    pixelSize.onChange(this, &TextView::write);
    codeFamily.onChange(this, &TextView::write);
    linkColor.onChange(this, &TextView::colorMarks);
    markerColor.onChange(this, &TextView::colorMarks);
    widest.onChange(this, &TextView::fit);
    color.onChange(this, &TextView::repaint);
    write();
}

/// Updates the colours of links and markers. Most texts have neither, and don't need a new layout.
void TextView::colorMarks() {
    const bool shown =
        std::ranges::any_of(text.value().paragraphs, [](const StyledText::Paragraph& paragraph) {
            return !paragraph.marker.isEmpty() ||
                   std::ranges::any_of(paragraph.runs, [](const auto& run) { return run.link.has_value(); });
        });
    if (shown)
        write();
}

MessageTextStyle TextView::textStyle() const {
    auto font = QGuiApplication::font();
    font.setFamily(family);
    font.setPixelSize(std::max(1, pixelSize.value()));
    font.setLetterSpacing(QFont::AbsoluteSpacing, -0.05);
    return {font, codeFamily, linkColor, markerColor};
}

#include "moc_TextView.cpp"
