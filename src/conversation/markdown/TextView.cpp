#include "TextView.h"

#include <QGuiApplication>

void TextView::componentComplete() {
    QQuickItem::componentComplete();
    const auto follow = [this](auto& property, void (TextView::*action)()) {
        changes.push_back(property.addNotifier([this, action] { (this->*action)(); }));
    };
    follow(text, &TextView::write);
    follow(family, &TextView::write);
    follow(pixelSize, &TextView::write);
    follow(codeFamily, &TextView::write);
    follow(linkColor, &TextView::write);
    follow(markerColor, &TextView::write);
    follow(widest, &TextView::fit);
    follow(color, &TextView::repaint);
    write();
}

TextLook TextView::look() const {
    auto font = QGuiApplication::font();
    font.setFamily(family);
    font.setPixelSize(std::max(1, pixelSize.value()));
    font.setLetterSpacing(QFont::AbsoluteSpacing, -0.05);
    return {font, codeFamily, linkColor, markerColor};
}

#include "moc_TextView.cpp"
