#include "TextView.h"

#include <QGuiApplication>
#include <algorithm>

void TextView::componentComplete() {
    QQuickItem::componentComplete();
    const auto follow = [this](auto& property, void (TextView::*action)()) {
        changes.push_back(property.addNotifier([this, action] { (this->*action)(); }));
    };
    follow(text, &TextView::write);
    follow(family, &TextView::write);
    follow(pixelSize, &TextView::write);
    follow(codeFamily, &TextView::write);
    follow(linkColor, &TextView::colorMarks);
    follow(markerColor, &TextView::colorMarks);
    follow(widest, &TextView::fit);
    follow(color, &TextView::repaint);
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
