#include "Look.h"

#include <QFont>
#include <QGuiApplication>
#include <QQuickWindow>

void applyTypeface() {
    // Else another font draws some of the emoji, in black and white.
    QFont::insertSubstitution(QStringLiteral("Inter"), emojiFamily);
    QFont font(QStringLiteral("Inter"));
    font.setPixelSize(14);
    font.setHintingPreference(QFont::PreferNoHinting);
    font.setStyleStrategy(QFont::NoSubpixelAntialias);
    QGuiApplication::setFont(font);
    QQuickWindow::setTextRenderType(QQuickWindow::NativeTextRendering);
}
