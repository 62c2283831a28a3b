#include "Look.h"

#include "FaceCatalog.h"
#include "FaceCodes.h"

#include <QFont>
#include <QFontDatabase>
#include <QGuiApplication>
#include <QQuickWindow>

void applyTypeface() {
    // Else another font draws some of the emoji, in black and white.
    QFontDatabase::addApplicationFont(QStringLiteral(":/faces/Faces.ttf"));
    QFont::insertSubstitutions(QStringLiteral("Inter"), {FaceCatalog::family, emojiFamily});
    // Other programs don't have that one.
    FaceCodes::watchClipboard();
    QFont font(QStringLiteral("Inter"));
    font.setPixelSize(14);
    font.setHintingPreference(QFont::PreferNoHinting);
    font.setStyleStrategy(QFont::NoSubpixelAntialias);
    QGuiApplication::setFont(font);
    QQuickWindow::setTextRenderType(QQuickWindow::NativeTextRendering);
}
